import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/** In the place of a screen that this build of the client doesn't have. */
export function UnknownScreen() {
  return (
    <EmptyState
      title="Esta página no está en tu versión de Velora"
      description="Puede que haya una más nueva. Recarga para obtenerla."
      action={<Button onClick={() => window.location.reload()}>Recargar</Button>}
    />
  )
}
