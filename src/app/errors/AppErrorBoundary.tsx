import { Component, type ReactNode } from 'react'
import { deviceStore } from '../../core/device/deviceStore.ts'
import { errorText } from '../../core/tools/attempt.ts'
import { log } from '../../core/tools/log.ts'
import { layers, layersCell } from '../navigation/layers.ts'
import { AppErrorView } from './AppErrorView.tsx'

interface State {
  readonly message: string | null
}

/**
 * Shows an error view in place of the whole app when drawing fails. The app's data live outside the views, so "Retry"
 * brings back the same pages, and the back gesture leaves the one that fails.
 */
export class AppErrorBoundary extends Component<{ children: ReactNode }, State> {
  override state: State = { message: null }

  static getDerivedStateFromError(error: unknown): State {
    return { message: errorText(error) }
  }

  override componentDidCatch(error: unknown): void {
    log(`React Error: ${errorText(error)}`)
  }

  override componentDidMount(): void {
    deviceStore.sub(layersCell, () => {
      if (this.state.message === null) return
      layers.forgetGone()
      this.retry()
    })
  }

  private readonly retry = () => this.setState({ message: null })

  override render(): ReactNode {
    const { message } = this.state
    return message === null ? this.props.children : <AppErrorView message={message} onRetry={this.retry} />
  }
}

/** Errors of handlers and promises harm no view: they are logged, and the app goes on. */
export function logOtherErrors(): void {
  addEventListener('error', ({ error, message }) => log(`Platform Error: ${errorText(error ?? message)}`))
  addEventListener('unhandledrejection', ({ reason }) => log(`Platform Error: ${errorText(reason)}`))
}
