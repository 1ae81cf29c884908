/*
 * Shows an error alert saying that data could not be loaded, with a button that leaves the retry
 * to the caller.
 */
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

export function LoadFailure({ onRetry }: { onRetry: () => void }) {
  return (
    <Alert tone="error">
      <span className="flex flex-wrap items-center gap-3">
        Error al cargar los datos. Intente nuevamente.
        <Button variant="outline" size="small" onClick={onRetry}>
          Reintentar
        </Button>
      </span>
    </Alert>
  )
}
