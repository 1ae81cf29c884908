import { Check, Copy, RefreshCw, RotateCcw, TriangleAlert } from 'lucide-react'
import { Component, type ErrorInfo, type ReactNode } from 'react'
import { errorReport } from '@/shell/errors/errorReport'
import { forgetArriving } from '@/shell/forms/useKeptForm'
import { Button } from '@/ui/Button'

type Props = {
  children: ReactNode
  /** Menu, chat and telephone stay beside it. */
  isInFrame?: boolean
}
type State = {
  hasError: boolean
  error: Error | null
  errorInfo: ErrorInfo | null
  copied: boolean
  showStack: boolean
}

const NORMAL: State = { hasError: false, error: null, errorInfo: null, copied: false, showStack: false }

/** Stands in for a screen that failed to render, and lets the user report it, repeat it or start afresh. */
export class ErrorBoundary extends Component<Props, State> {
  state = NORMAL
  private copiedTimer: ReturnType<typeof setTimeout> | undefined

  static getDerivedStateFromError(error: unknown): Partial<State> {
    return { hasError: true, error: error instanceof Error ? error : new Error(String(error)) }
  }

  componentDidCatch(_error: Error, errorInfo: ErrorInfo) {
    forgetArriving()
    this.setState({ errorInfo })
  }

  /** Another page, or this one with new data, may well be drawn. */
  componentDidUpdate({ children }: Props) {
    if (this.state.hasError && children !== this.props.children) this.setState(NORMAL)
  }

  componentWillUnmount() {
    clearTimeout(this.copiedTimer)
  }

  private copy = async () => {
    try {
      await navigator.clipboard.writeText(errorReport(this.state.error, this.state.errorInfo?.componentStack))
    } catch {
      return
    }
    this.setState({ copied: true })
    clearTimeout(this.copiedTimer)
    this.copiedTimer = setTimeout(() => this.setState({ copied: false }), 2000)
  }

  render() {
    const { hasError, error, errorInfo, copied, showStack } = this.state
    if (!hasError) return this.props.children
    const Place = this.props.isInFrame ? 'div' : 'main'
    return (
      <Place className="flex min-h-dvh items-center justify-center p-4 in-[main]:min-h-0 in-[main]:py-10">
        <div className="card w-full max-w-lg p-6" role="alert">
          <h1 className="flex items-center gap-2.5 font-semibold text-lg">
            <TriangleAlert className="size-5 text-error" aria-hidden />
            Ocurrió un error inesperado
          </h1>
          <div className="mt-4 break-all rounded-sm bg-error-soft px-3 py-2.5 text-error-ink">
            <p className="font-semibold">{error?.name || 'Error'}:</p>
            <p>{error?.message || 'Error desconocido'}</p>
          </div>
          {error?.stack && (
            <button
              type="button"
              className="mt-3 text-primary-ink hover:underline"
              aria-expanded={showStack}
              onClick={() => this.setState({ showStack: !showStack })}
            >
              {showStack ? 'Ocultar detalles técnicos' : 'Ver detalles técnicos'}
            </button>
          )}
          {showStack && (
            <pre className="mt-2 max-h-48 overflow-auto rounded-sm bg-muted p-3 text-2xs">
              {error?.stack || 'Sin stack trace'}
              {errorInfo?.componentStack && `\n\n--- Componentes ---\n${errorInfo.componentStack}`}
            </pre>
          )}
          <div className="mt-5 flex flex-wrap gap-2">
            <Button variant="outline" onClick={this.copy}>
              {copied ? <Check /> : <Copy />}
              {copied ? '¡Copiado!' : 'Copiar error'}
            </Button>
            <Button variant="outline" onClick={() => this.setState(NORMAL)}>
              <RotateCcw />
              Intentar de nuevo
            </Button>
            <Button onClick={() => location.reload()}>
              <RefreshCw />
              Recargar página
            </Button>
          </div>
          <p className="mt-4 text-muted-foreground text-xs">
            Si el problema persiste, copia el error y repórtalo al equipo de soporte.
          </p>
        </div>
      </Place>
    )
  }
}
