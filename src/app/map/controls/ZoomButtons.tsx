import type { MapLibreMap } from 'maplibre-gl'
import CloserIcon from '~icons/ic/round-add'
import FartherIcon from '~icons/ic/round-remove'
import { byButton } from '../user/FollowCamera.ts'
import { MapButton } from './MapButton.tsx'

const flight = { duration: 300 }

export const ZoomButtons = ({ map }: { map: MapLibreMap | undefined }) => (
  <>
    <MapButton icon={CloserIcon} label="تكبير" onTap={() => map?.zoomIn(flight, byButton)} />
    <MapButton icon={FartherIcon} label="تصغير" onTap={() => map?.zoomOut(flight, byButton)} />
  </>
)
