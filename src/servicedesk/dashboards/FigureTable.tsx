import clsx from 'clsx'
import type { ReactNode } from 'react'
import { Explanation } from '@/ui/Explanation'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type FigureColumn<Row> = {
  title: string
  /** What is counted. */
  hint?: string
  align?: 'start' | 'center' | 'end'
  /** Names break into lines, so that the figures beside them stay in sight. */
  isName?: boolean
  /** On phones another column tells it too, so that the ones that matter stay in sight. */
  isForDesks?: boolean
  cell: (row: Row, place: number) => ReactNode
}

type FigureTableProps<Row> = {
  /** Names it for screen readers. */
  label: string
  rows: readonly Row[] | null | undefined
  columns: FigureColumn<Row>[]
  /** The one row of an empty table. */
  empty: string
  rowClass?: (row: Row) => string | undefined
  /** Long lists scroll within their card. */
  isTall?: boolean
}

/** A dozen figures stand beside each other at a desk. */
const CELL = 'px-1.5 py-2 phone:px-3 first:pl-4 last:pr-4'
const FOR_DESKS = 'max-phone:hidden'
const ALIGN = { start: 'text-left', center: 'text-center', end: 'text-right' }

/** Figures in rows, with headings that say what they count. */
export function FigureTable<Row>(props: FigureTableProps<Row>) {
  const { label, columns, empty, rowClass, isTall } = props
  const rows = props.rows ?? []
  return (
    <div {...scrollsByKeyboard} className={clsx('-mx-4 overflow-auto', isTall && 'max-h-96')}>
      <table className="w-full tabular-nums max-phone:text-[0.8125rem]" aria-label={label}>
        <thead>
          <tr className="border-border border-b text-muted-foreground text-xs">
            {columns.map(({ title, hint, align = 'start', isForDesks }) => (
              <th
                key={title}
                className={clsx('whitespace-nowrap font-medium', CELL, ALIGN[align], isForDesks && FOR_DESKS)}
              >
                <span className="inline-flex items-center gap-1">
                  {title}
                  {hint && <Explanation of={title}>{hint}</Explanation>}
                </span>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row, place) => (
            <tr key={place} className={clsx('border-border border-b last:border-0', rowClass?.(row))}>
              {columns.map(({ title, align = 'start', isName, isForDesks, cell }) => (
                <td
                  key={title}
                  className={clsx(
                    CELL,
                    ALIGN[align],
                    isName ? 'wrap-anywhere min-w-36' : 'whitespace-nowrap',
                    isForDesks && FOR_DESKS,
                  )}
                >
                  {cell(row, place)}
                </td>
              ))}
            </tr>
          ))}
          {rows.length === 0 && (
            <tr>
              <td colSpan={columns.length} className="px-4 py-8 text-center text-muted-foreground">
                {/* Within sight, however wide the columns are. */}
                <span className="sticky inset-x-4 inline-block">{empty}</span>
              </td>
            </tr>
          )}
        </tbody>
      </table>
    </div>
  )
}

const MEDALS = ['bg-amber-400 text-amber-950', 'bg-slate-300 text-slate-900', 'bg-amber-700 text-white']

/** Gold, silver, bronze, and the rest. */
export const Rank = ({ place }: { place: number }) => (
  <span
    className={clsx(
      'inline-flex size-6 items-center justify-center rounded-full font-semibold text-xs',
      MEDALS[place] ?? 'bg-muted text-muted-foreground',
    )}
  >
    {place + 1}
  </span>
)

/** What was won is green, what was lost red. */
export const Gain = ({ amount, children }: { amount: number; children: ReactNode }) => (
  <b className={amount >= 0 ? 'text-success-ink' : 'text-error-ink'}>{children}</b>
)
