import { Component, type ErrorInfo, type ReactNode } from 'react'
import type { BrokenScreenProps } from '@/shell/errors/BrokenScreen'
import { forgetArriving } from '@/shell/forms/keptForms'
import { Button } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

const BrokenScreen = onDemand<BrokenScreenProps>(
  () => import('@/shell/errors/BrokenScreen').then(file => file.BrokenScreen),
  // Without a connection nothing else may come.
  () => (
    <div role="alert" className="flex flex-wrap items-center justify-center gap-3 p-4">
      Ocurrió un error inesperado
      <Button onClick={() => location.reload()}>Recargar página</Button>
    </div>
  ),
)

/** Once the page stands: what breaks later may take the connection with it. */
export const fetchBrokenScreen = BrokenScreen.fetch

type Props = {
  children: ReactNode
  /** Menu, chat and telephone stay beside it. */
  isInFrame?: boolean
}
type State = { failure?: Error; componentStack?: string | null }

const NORMAL: State = { failure: undefined, componentStack: undefined }

/** Stands in for a screen that failed to render, and lets the user report it, repeat it or start afresh. */
export class ErrorBoundary extends Component<Props, State> {
  state = NORMAL

  static getDerivedStateFromError(error: unknown): State {
    return { failure: error instanceof Error ? error : new Error(String(error)) }
  }

  componentDidCatch(_error: Error, { componentStack }: ErrorInfo) {
    forgetArriving()
    this.setState({ componentStack })
  }

  /** Another page, or this one with new data, may well be drawn. */
  componentDidUpdate({ children }: Props) {
    if (this.state.failure && children !== this.props.children) this.setState(NORMAL)
  }

  render() {
    const { failure, componentStack } = this.state
    if (!failure) return this.props.children
    return (
      <BrokenScreen
        failure={failure}
        componentStack={componentStack}
        isInFrame={this.props.isInFrame}
        onRetry={() => this.setState(NORMAL)}
      />
    )
  }
}
