import { Stamp } from 'lucide-react'
import type { ServerList } from '@/shell/lists/useServerList'
import { Button } from '@/ui/Button'

/** Among the filters of a list: what waits for its reader's own approval. Nobody else has the button. */
export function AwaitingMe({ list, count = 0 }: { list: ServerList; count?: number }) {
  const isChosen = Boolean(list.value('por_aprobar'))
  if (count === 0 && !isChosen) return null
  return (
    <Button
      variant={isChosen ? 'default' : 'outline'}
      aria-pressed={isChosen}
      className="max-phone:col-span-full"
      onClick={() => list.choose({ por_aprobar: isChosen ? '' : '1' })}
    >
      <Stamp /> {count === 1 ? '1 espera' : `${count} esperan`} tu aprobación
    </Button>
  )
}
