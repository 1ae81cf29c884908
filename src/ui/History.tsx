/*
 * Draws events as an ordered list in which each row has a round mark at the left and the text
 * beside it. The line that joins the marks is a CSS pseudo-element of every row but the last, so a
 * single entry has none. Nothing is kept between renders.
 */
import type { ReactNode } from 'react'
import { type DateInput, formatDateTime } from '@/lib/format'
import type { Tone } from '@/ui/Badge'

export type HistoryEntry = {
  /**
   * Serves as the React key, so it has to be unique within one list.
   */
  id: string | number
  when: DateInput
  /**
   * Null, undefined or an empty text leaves out the dot after the name as well.
   */
  who?: string | null
  what: ReactNode
  /** Further lines under what happened. */
  detail?: ReactNode
  tone?: Tone
  /**
   * Takes the place of the small filled dot. Screen readers skip it, so `what` has to say the
   * same.
   */
  icon?: ReactNode
}

/**
 * Class names stand here in full because Tailwind finds them by reading the source; names put
 * together from parts would get no styles.
 */
const DOTS: Record<Tone, string> = {
  neutral: 'bg-muted text-muted-foreground',
  primary: 'bg-primary-soft text-primary-ink',
  info: 'bg-info-soft text-info-ink',
  success: 'bg-success-soft text-success-ink',
  warning: 'bg-warning-soft text-warning-ink',
  error: 'bg-error-soft text-error-ink',
}

type HistoryProps = {
  entries: readonly HistoryEntry[]
  /** Stands in place of the list when nothing has happened yet. */
  empty?: ReactNode
  label?: string
  /** Where the usual date and time say too much or too little. */
  formatWhen?: (when: DateInput) => string
}

/** What happened to a record: when, who, what. The caller gives the order. */
export function History({
  entries,
  empty = 'Sin actividad',
  label = 'Historial',
  formatWhen = when => formatDateTime(when, ''),
}: HistoryProps) {
  if (entries.length === 0) return <p className="py-4 text-center text-muted-foreground">{empty}</p>
  return (
    <ol aria-label={label} className="flex flex-col">
      {entries.map(({ id, when, who, what, detail, tone = 'neutral', icon }) => (
        <li
          key={id}
          className="relative flex gap-3 pb-4 last:pb-0 [&:not(:last-child)]:before:absolute [&:not(:last-child)]:before:top-6 [&:not(:last-child)]:before:bottom-0 [&:not(:last-child)]:before:left-3 [&:not(:last-child)]:before:w-px [&:not(:last-child)]:before:bg-border"
        >
          <span
            aria-hidden
            className={`flex size-6 shrink-0 items-center justify-center rounded-full [&_svg]:size-3.5 ${DOTS[tone]}`}
          >
            {icon ?? <span className="size-2 rounded-full bg-current" />}
          </span>
          <div className="min-w-0 flex-1 pt-0.5">
            <div className="wrap-anywhere font-medium">{what}</div>
            {detail && <div className="wrap-anywhere mt-0.5 text-muted-foreground">{detail}</div>}
            <p className="mt-0.5 text-muted-foreground text-xs">
              {who && `${who} · `}
              <span className="whitespace-nowrap">{formatWhen(when)}</span>
            </p>
          </div>
        </li>
      ))}
    </ol>
  )
}
