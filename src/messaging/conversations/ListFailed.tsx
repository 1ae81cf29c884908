import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/** In the place of a list of which nobody knows whether it is empty. */
export const ListFailed = ({ onReintentar }: { onReintentar: () => void }) => (
  <EmptyState
    title="No pudimos cargar las conversaciones"
    action={
      <Button variant="outline" onClick={onReintentar}>
        Reintentar
      </Button>
    }
  />
)
