/*
 * Draws the list of codes that useCodes keeps, one line for each entry, and nothing at all while
 * there are none. An entry without a verdict is still under way; once it has one, the tone picks
 * icon and colour. A lost one also gets a button that hands the whole entry back to again.
 */
import clsx from 'clsx'
import { CircleAlert, CircleCheck, Clock, RotateCw, TriangleAlert } from 'lucide-react'
import { formatTime } from '@/lib/format'
import type { CodeEntry, Codes } from '@/shell/codes/useCodes'
import { Button } from '@/ui/Button'

/**
 * Looked up by a verdict's tone. A tone without a row here would make Line throw when it takes the
 * icon and colour apart.
 */
const MARKS = {
  success: { Icon: CircleCheck, ink: 'text-success-ink' },
  warning: { Icon: TriangleAlert, ink: 'text-warning-ink' },
  error: { Icon: CircleAlert, ink: 'text-error-ink' },
}
const WAITING = { Icon: Clock, ink: 'text-muted-foreground' }

/** What became of the codes that were taken, newest first. */
export const CodeLog = ({ codes: { entries, again } }: { codes: Codes }) =>
  entries.length > 0 && (
    <ol role="log" aria-label="Códigos leídos" className="card max-h-80 divide-y overflow-y-auto">
      {entries.map(entry => (
        <Line key={entry.id} entry={entry} onAgain={again} />
      ))}
    </ol>
  )

/** Scanners are quick: only the line that changed is drawn again. */
function Line({ entry, onAgain }: { entry: CodeEntry; onAgain: Codes['again'] }) {
  const { code, readAt, verdict } = entry
  // No verdict yet means waiting, which goes with the text Enviando… below.
  const { Icon, ink } = verdict ? MARKS[verdict.tone] : WAITING
  return (
    <li className="flex min-h-10 items-center gap-2.5 px-3 py-2">
      <Icon className={clsx('size-4 shrink-0', ink)} aria-hidden />
      <div className="min-w-0 flex-1">
        <span className="wrap-anywhere mr-2 font-medium font-mono max-phone:block">{code}</span>
        <span className={clsx('wrap-anywhere', ink)}>{verdict?.text ?? 'Enviando…'}</span>
      </div>
      <time className="shrink-0 text-muted-foreground text-xs tabular-nums">{formatTime(readAt)}</time>
      {verdict?.isLost && (
        <Button variant="outline" size="small" onClick={() => onAgain(entry)}>
          <RotateCw aria-hidden />
          <span className="max-phone:sr-only">Reintentar</span>
        </Button>
      )}
    </li>
  )
}
