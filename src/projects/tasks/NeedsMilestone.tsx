import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

/** Every task belongs to a milestone: without one there is nothing to fill in yet. */
export function NeedsMilestone({ onOpen }: { onOpen: () => void }) {
  return (
    <Alert tone="warning">
      <span className="flex flex-wrap items-center justify-between gap-2">
        Cada tarea pertenece a un hito, y este proyecto todavía no tiene ninguno.
        <Button variant="outline" size="small" onClick={onOpen}>
          Ir a Hitos
        </Button>
      </span>
    </Alert>
  )
}
