import { useVirtualizer } from '@tanstack/react-virtual'
import clsx from 'clsx'
import { useMemo, useRef } from 'react'

type ResultTableProps = { columns: string[]; rows: Record<string, unknown>[] }

const ROW = 24
/** In characters; the whole value is each cell's tooltip. */
const WIDEST = 48

const textOf = (value: unknown) => (value === null || value === undefined ? 'NULL' : String(value))

/** What a statement found. Of a thousand rows only those in sight exist, so the columns are as wide as all of them need. */
export function ResultTable({ columns, rows }: ResultTableProps) {
  const scroller = useRef<HTMLElement>(null)
  const list = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW,
    overscan: 4,
    // As on the first look, before anything was measured.
    initialRect: { width: 0, height: 600 },
  })
  const widths = useMemo(
    () =>
      columns.map(name => {
        const longest = rows.reduce((most, row) => Math.max(most, textOf(row[name]).length), name.length)
        return Math.min(longest, WIDEST) + 2
      }),
    [columns, rows],
  )
  const seen = list.getVirtualItems()
  const above = seen[0]?.start ?? 0
  const below = list.getTotalSize() - (seen.at(-1)?.end ?? 0)
  return (
    <section
      ref={scroller}
      aria-label="Resultados"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
      tabIndex={0}
      className="max-h-[60dvh] overflow-auto [contain:content]"
    >
      <table
        className="table-fixed border-collapse whitespace-nowrap text-left text-xs"
        style={{ width: `${widths.reduce((sum, width) => sum + width, 0)}ch` }}
        aria-rowcount={rows.length + 1}
      >
        <colgroup>
          {columns.map((name, place) => (
            <col key={name} style={{ width: `${widths[place]}ch` }} />
          ))}
        </colgroup>
        <thead className="sticky top-0 bg-[hsl(222_35%_15%)]">
          <tr>
            {columns.map(name => (
              <th key={name} className="truncate px-[1ch] py-1 font-semibold" title={name}>
                {name}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {above > 0 && <Gap height={above} />}
          {seen.map(({ index }) => (
            <tr
              key={index}
              aria-rowindex={index + 2}
              className="h-6 data-odd:bg-white/5"
              data-odd={index % 2 === 0 || undefined}
            >
              {columns.map(name => (
                <Cell key={name} value={rows[index]![name]} />
              ))}
            </tr>
          ))}
          {below > 0 && <Gap height={below} />}
        </tbody>
      </table>
    </section>
  )
}

function Cell({ value }: { value: unknown }) {
  const isNull = value === null || value === undefined
  const text = isNull ? '' : String(value)
  return (
    // Cutting costs the browser more than the text itself, and most of them fit.
    <td title={text} className={clsx('px-[1ch]', isNull && 'opacity-60', text.length > WIDEST && 'truncate')}>
      {isNull ? 'NULL' : text}
    </td>
  )
}

const Gap = ({ height }: { height: number }) => (
  <tr aria-hidden>
    <td style={{ height }} />
  </tr>
)
