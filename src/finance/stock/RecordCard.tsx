/*
 * Draws one record as a list item with its name, code, badges and details, and below them the edit
 * and delete buttons for users who may write. It looks in the offline queue for requests to the
 * record's own address, and a deletion waiting there replaces both buttons with a note. The card
 * sends nothing itself: deleting is left to `onRemove`.
 */
import { Pencil, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'

type RecordCardProps = {
  icon: ReactNode
  name: string
  code: string
  badges: ReactNode
  editHref: string
  /** The address of its deletion: while that waits for the connection, the card can't be touched. */
  address: string
  /**
   * Runs straight from the click; this component doesn't ask for confirmation first.
   */
  onRemove: () => void
  children: ReactNode
}

/** A warehouse or a category in its list. */
export function RecordCard(props: RecordCardProps) {
  const { icon, name, code, badges, editHref, address, onRemove, children } = props
  // A queued DELETE counts as long as it wasn't refused, even if an attempt failed for another
  // reason. Once refused it no longer counts, so the buttons come back and the user can act again.
  // Other methods are ignored: a waiting PUT leaves the buttons in place.
  const isLeaving = useQueuedRequestsTo(address).some(
    ({ method, failure }) => method === 'DELETE' && !failure?.refused,
  )
  // Without this right the whole bottom row is gone, including the note about a waiting deletion.
  const mayWrite = useMayWriteStock()
  return (
    <li className="card flex flex-col gap-3 p-4">
      <div className="flex items-center gap-3">
        {icon}
        <div className="min-w-0 flex-1">
          <p className="line-clamp-2 break-words font-semibold" title={name}>
            {name}
          </p>
          <p className="font-mono text-muted-foreground text-xs">{code}</p>
        </div>
        <span className="flex shrink-0 flex-col items-end gap-1">{badges}</span>
      </div>
      <div className="flex flex-col gap-1 text-muted-foreground">{children}</div>
      {mayWrite && (
        <div className="mt-auto flex items-center gap-2 border-border border-t pt-3">
          {isLeaving ? (
            <Badge tone="warning">Se eliminará al volver la conexión</Badge>
          ) : (
            <>
              <ButtonLink variant="ghost" size="small" href={editHref}>
                <Pencil /> Editar
              </ButtonLink>
              <Button variant="ghost" size="small" className="text-error-ink" onClick={onRemove}>
                <Trash2 /> Eliminar
              </Button>
            </>
          )}
        </div>
      )}
    </li>
  )
}

/**
 * For the list around the cards: one column, two from `sm`, three from `xl`. Each card is an `li`,
 * so these classes belong on a `ul` or `ol`.
 */
export const CARD_GRID = 'grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3'
