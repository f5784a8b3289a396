import { SnackBarHost } from '../messages/SnackBarHost.tsx'
import { LayerStack } from '../navigation/LayerStack.tsx'

export function AppRoot() {
  return (
    <>
      <LayerStack />
      <SnackBarHost />
    </>
  )
}
