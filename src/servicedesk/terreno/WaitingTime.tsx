/*
 * Draws the text that `waitingTime` works out for a row, in an ink that follows its level.
 */
import clsx from 'clsx'
import { Clock } from 'lucide-react'
import type { BoardRow } from '@/servicedesk/terreno/boardRow'
import { waitingTime } from '@/servicedesk/terreno/waitingTime'

const INKS = {
  normal: 'text-muted-foreground',
  alerta: 'font-medium text-warning-ink',
  critico: 'font-bold text-error-ink',
}

/** How long the merchant has waited for the technician. */
export function WaitingTime({ row }: { row: BoardRow }) {
  const waiting = waitingTime(row)
  // Drawing nothing, not even an empty span, lets the last line of a kanban card collapse when it
  // has no technician either.
  if (!waiting) return null
  return (
    <span
      className={clsx('inline-flex items-center gap-1 whitespace-nowrap tabular-nums', INKS[waiting.level])}
    >
      <Clock className="size-3.5" aria-hidden />
      {waiting.text}
    </span>
  )
}
