/*
 * Shows a list-valued field of an expense category as a read-only table with totals at the foot.
 * Cells come from the values prepared for reading, while the overall total prefers the raw ones.
 * Sibling fields are searched for a toll, which is added for travel categories only. hasRows tells
 * whether a field's value is a list of this kind.
 */
import { type CampoAdicional, isTravel } from '@/finance/model/categories'
import { type Row, rowsTotal, rowTotal } from '@/finance/model/rowTotal'
import { sum } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'
import { Card } from '@/ui/Card'
import { SideScroll } from '@/ui/SideScroll'

/** What a category asked for, as the server prepared it to be read. */
export type DynamicField = {
  nombre: string
  etiqueta: string
  valor: unknown
  valor_raw?: unknown
  /** The columns of a list. */
  campos?: CampoAdicional[] | null
}

/**
 * Judges by the first entry alone; an empty list gives false.
 */
export const hasRows = ({ valor }: DynamicField) =>
  Array.isArray(valor) && valor.length > 0 && typeof valor[0] === 'object'

type DetailTableProps = { field: DynamicField; fields: readonly DynamicField[]; category: string }

/**
 * Raises the first letter of each word and leaves the rest: 'caja chica' becomes 'Caja Chica'.
 */
const capitals = (text: string) => text.replace(/(^|\s)\S/g, letter => letter.toUpperCase())
/**
 * Matches anywhere in the name, in either case, so 'cantidad_noches' is a count.
 */
const isCount = ({ nombre }: CampoAdicional) => /cantidad|km|kilometro|distancia/i.test(nombre)

/**
 * A number is taken for money unless the column's name marks it as a count.
 */
function shownCell(column: CampoAdicional, value: unknown) {
  if (column.tipo === 'select') return capitals(String(value ?? ''))
  if (column.tipo !== 'number') return String(value ?? '')
  const figure = formatNumber(Number(value) || 0, '0', [0, 3])
  return isCount(column) ? figure : `$${figure}`
}

const money = (amount: number) => `$${formatNumber(amount, '0', [0, 3])}`

/** The legs of a trip or the things that were bought, with their sum; trips add their tolls. */
export function DetailTable({ field, fields, category }: DetailTableProps) {
  const columns = field.campos ?? []
  const rows = field.valor as Row[]
  // Falls back to the displayed rows only when there is no raw value.
  const total = rowsTotal((field.valor_raw as Row[] | null | undefined) || rows)
  // One row with such a key is enough to give the whole table its Total column.
  const hasTotals = rows.some(row => Object.keys(row).some(key => /monto|precio/.test(key)))
  const tolls = fields.find(({ nombre }) => nombre === 'tiene_peaje')
  const hasTolls = isTravel({ nombre: category }) && (tolls?.valor_raw === true || tolls?.valor === 'Sí')
  // A missing toll, or one that is no number, counts as 0.
  const toll = Number(fields.find(({ nombre }) => nombre === 'monto_peaje')?.valor_raw) || 0
  const sums: [string, number][] = hasTolls
    ? [
        ['Subtotal Transportes:', total],
        ['Peaje:', toll],
        ['Total General:', sum([total, toll])],
      ]
    : [['Total General:', total]]
  // The label spans all columns but the last, where the sum stands: with 4 columns it covers 4 if
  // a Total column follows, otherwise 3, and never fewer than 1.
  return (
    <Card title={field.etiqueta}>
      <SideScroll>
        <table className="w-full [&_td]:py-2 [&_td]:pr-4 [&_th]:pr-4 [&_th]:pb-2 [&_th]:text-left">
          <thead className="border-border border-b text-muted-foreground text-sm">
            <tr>
              {columns.map(({ nombre, label }) => (
                <th key={nombre}>{label || nombre.replaceAll('_', ' ')}</th>
              ))}
              {hasTotals && <th>Total</th>}
            </tr>
          </thead>
          <tbody className="divide-y divide-border">
            {rows.map((row, index) => (
              <tr key={index}>
                {columns.map(column => (
                  <td key={column.nombre}>{shownCell(column, row[column.nombre])}</td>
                ))}
                {hasTotals && <td className="tabular-nums">{money(rowTotal(row))}</td>}
              </tr>
            ))}
          </tbody>
          <tfoot className="border-border border-t">
            {sums.map(([label, amount], place) => (
              <tr key={label} className={place === sums.length - 1 ? 'font-semibold' : undefined}>
                <td colSpan={Math.max(1, columns.length - (hasTotals ? 0 : 1))}>{label}</td>
                <td className="tabular-nums">{money(amount)}</td>
              </tr>
            ))}
          </tfoot>
        </table>
      </SideScroll>
    </Card>
  )
}
