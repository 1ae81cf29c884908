/*
 * Renders a value of unknown shape by testing it in a fixed order: empty first, then a list of
 * records as a table, then a single record as tiles, and indented JSON for the rest. `Table` and
 * `Tiles` share `textOf` for their values and take their labels from the `heading` function handed
 * down.
 */
import { SideScroll } from '@/ui/SideScroll'

const COLUMNS = 8
const ROWS = 20

type Heading = (key: string) => string

/** Any value of a report in its most readable form: a table, tiles, or the value itself. */
export function ReportRawData({ data, heading = headOf }: { data?: unknown; heading?: Heading }) {
  if (isNothing(data)) return <p className="py-4 text-center text-muted-foreground">Sin datos</p>
  // The first element alone decides on a table and supplies its columns. `isNothing` has already
  // ruled out the empty list, so `data[0]` is there to be tested.
  if (Array.isArray(data) && isRecord(data[0]))
    return <Table rows={data} columns={Object.keys(data[0])} heading={heading} />
  if (isRecord(data) && !Array.isArray(data)) return <Tiles of={data} heading={heading} />
  return (
    <pre className="max-h-48 overflow-auto rounded-md bg-muted p-3 text-xs">
      {JSON.stringify(data, null, 2)}
    </pre>
  )
}

/**
 * Lists pass this test too, which is why the choice of tiles also asks `Array.isArray`.
 */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null

function isNothing(data: unknown): boolean {
  // 0, false and '' count as nothing only as the whole value; inside a cell or tile `textOf`
  // prints 0 as "0".
  if (!data) return true
  return Array.isArray(data) ? data.length === 0 : isRecord(data) && Object.keys(data).length === 0
}

/** `duracion_media` reads "Duracion Media". */
const headOf = (key: string) => key.replaceAll('_', ' ').replace(/(^|\s)\S/g, letter => letter.toUpperCase())

function textOf(value: unknown): string {
  if (value === null || value === undefined) return '-'
  // Without JSON a nested object would read "[object Object]".
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

type TableProps = { rows: unknown[]; columns: string[]; heading: Heading }

function Table({ rows, columns, heading }: TableProps) {
  // Keys that appear only in later rows get no column, and a key that a later row lacks shows "-".
  const keys = columns.slice(0, COLUMNS)
  return (
    <SideScroll>
      <table className="w-full text-left">
        <thead>
          <tr className="border-border border-b text-muted-foreground text-xs">
            {keys.map(key => (
              <th key={key} className="px-3 py-2 font-medium">
                {heading(key)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.slice(0, ROWS).map((row, index) => (
            <tr key={index} className="border-border border-b last:border-0">
              {keys.map(key => (
                <td key={key} className="wrap-anywhere min-w-24 px-3 py-2 tabular-nums">
                  {textOf(isRecord(row) ? row[key] : undefined)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </SideScroll>
  )
}

const Tiles = ({ of, heading }: { of: Record<string, unknown>; heading: Heading }) => (
  <dl className="grid grid-cols-2 gap-3 sm:grid-cols-3 lg:grid-cols-4">
    {Object.entries(of).map(([key, value]) => (
      <div key={key} className="min-w-0 rounded-md bg-muted/60 p-3">
        <dt className="wrap-anywhere text-muted-foreground text-xs">{heading(key)}</dt>
        <dd className="wrap-anywhere font-bold text-lg tabular-nums">{textOf(value)}</dd>
      </div>
    ))}
  </dl>
)
