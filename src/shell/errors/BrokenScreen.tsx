/*
 * Shows a caught error by name and message, with its technical details on demand, and offers three
 * ways on: copy a report, retry through `onRetry` or reload the page. `errorReport` writes the
 * copied text from the failure and the component stack. The state held here is just whether the
 * details are open and whether a copy has succeeded a moment ago.
 */
import { Check, Copy, RefreshCw, RotateCcw, TriangleAlert } from 'lucide-react'
import { useEffect, useState } from 'react'
import { errorReport } from '@/shell/errors/errorReport'
import { Button } from '@/ui/Button'

export type BrokenScreenProps = {
  failure: Error
  /**
   * Shown below the error's own stack once the details are open, and handed to the report either
   * way.
   */
  componentStack?: string | null
  isInFrame?: boolean
  onRetry: () => void
}

/** What `ErrorBoundary` shows in the place of a screen. */
export function BrokenScreen({ failure, componentStack, isInFrame, onRetry }: BrokenScreenProps) {
  const [copied, setCopied] = useState(false)
  const [showStack, setShowStack] = useState(false)
  // The tick stays for two seconds. Copying again meanwhile doesn't prolong it, since `copied`
  // remains true and the effect doesn't run anew. The cleanup stops the timer if the screen goes
  // away first.
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(false), 2000)
    return () => clearTimeout(timer)
  }, [copied])
  // If the browser refuses the clipboard, the rejection ends here and the button keeps its label.
  const copy = () =>
    navigator.clipboard.writeText(errorReport(failure, componentStack)).then(
      () => setCopied(true),
      () => undefined,
    )
  // A page should have one visible main element, so inside a frame a div takes its place.
  const Place = isInFrame ? 'div' : 'main'
  return (
    <Place className="flex min-h-dvh items-center justify-center p-4 in-[main]:min-h-0 in-[main]:py-10">
      <div className="card w-full max-w-lg p-6" role="alert">
        <h1 className="flex items-center gap-2.5 font-semibold text-lg">
          <TriangleAlert className="size-5 text-error" aria-hidden />
          Ocurrió un error inesperado
        </h1>
        <div className="mt-4 break-all rounded-sm bg-error-soft px-3 py-2.5 text-error-ink">
          <p className="font-semibold">{failure.name || 'Error'}:</p>
          <p>{failure.message || 'Error desconocido'}</p>
        </div>
        {failure.stack && (
          <button
            type="button"
            className="mt-3 text-primary-ink hover:underline"
            aria-expanded={showStack}
            onClick={() => setShowStack(!showStack)}
          >
            {showStack ? 'Ocultar detalles técnicos' : 'Ver detalles técnicos'}
          </button>
        )}
        {showStack && (
          <pre className="mt-2 max-h-48 overflow-auto rounded-sm bg-muted p-3 text-2xs">
            {failure.stack}
            {componentStack && `\n\n--- Componentes ---\n${componentStack}`}
          </pre>
        )}
        <div className="mt-5 flex flex-wrap gap-2">
          <Button variant="outline" onClick={copy}>
            {copied ? <Check /> : <Copy />}
            {copied ? '¡Copiado!' : 'Copiar error'}
          </Button>
          <Button variant="outline" onClick={onRetry}>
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
