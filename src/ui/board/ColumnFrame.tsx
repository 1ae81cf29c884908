/*
 * Draws the shell of one board column: a labelled section with a head, and below it whatever is
 * handed in as `children`. The column's colour goes either to a bar above the head or to a dot
 * beside the title, never to both.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { Tone } from '@/ui/Badge'
import type { BoardColumn } from '@/ui/board/boardProps'

const FILLS: Record<Tone, string> = {
  neutral: 'bg-muted-foreground',
  primary: 'bg-primary',
  info: 'bg-info',
  success: 'bg-success',
  warning: 'bg-warning',
  error: 'bg-error',
}

/** Where a column's cards scroll by themselves. */
export const SCROLLER =
  'min-h-0 flex-1 overflow-y-auto overscroll-y-contain rounded-b-md px-2 pb-2 group-data-stacked:overscroll-y-auto'

type ColumnFrameProps = {
  column: BoardColumn
  /**
   * Given by the caller, since `children` may hold just the cards in sight or an empty notice.
   */
  count: number
  /** Its tone as an edge above the head, not as a dot beside the title. */
  edged?: boolean
  /**
   * Becomes `data-stacked`, left out when false: `group-data-stacked` in `SCROLLER` matches as
   * soon as the attribute is there, even as "false".
   */
  stacked?: boolean
  children: ReactNode
}

export function ColumnFrame({ column, count, edged = false, stacked = false, children }: ColumnFrameProps) {
  const fill = FILLS[column.tone ?? 'neutral']
  // An inline style outranks the tone's class; with null or an empty string the tone shows.
  const own = column.color ? { backgroundColor: column.color } : undefined
  return (
    <section
      aria-label={column.title}
      // The page scrolls on where the column ends.
      data-stacked={stacked || undefined}
      className={clsx(
        'group flex flex-col overflow-hidden rounded-md bg-muted',
        stacked
          ? 'max-h-[75dvh] min-h-60 min-w-0'
          : 'w-72 shrink-0 snap-center max-phone:w-[calc(100%-2.5rem)]',
      )}
    >
      {edged && <span className={clsx('h-1 shrink-0', fill)} style={own} />}
      <header className="flex min-h-11 items-center gap-2 px-3 py-1.5">
        {!edged && <span className={clsx('size-2 shrink-0 rounded-full', fill)} style={own} />}
        <h3 className="min-w-0 truncate font-semibold">{column.title}</h3>
        <span className="text-muted-foreground tabular-nums">{count}</span>
        {column.aside && <div className="ml-auto shrink-0">{column.aside}</div>}
      </header>
      {children}
    </section>
  )
}
