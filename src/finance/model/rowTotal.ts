import { type CategoriaGasto, isTravel } from '@/finance/model/categories'
import { product, sum } from '@/lib/amounts'

export type Row = Record<string, unknown>

const isFilled = (value: unknown) => value !== '' && value !== null && value !== undefined
const found = (row: Row, ...words: string[]) =>
  Object.entries(row).find(([name, value]) => isFilled(value) && words.some(word => name.includes(word)))?.[1]
const figure = (value: unknown) => (Number.isFinite(Number(value)) ? Number(value) : 0)

/**
 * What one row of a category's list costs: quantity × unit price where both are filled, else its amount, else the unit
 * price alone. Form, detail and the expense's own amount all go by it.
 */
export function rowTotal(row: Row): number {
  const quantity = found(row, 'cantidad')
  const price = found(row, 'precio', 'valor')
  if (quantity !== undefined && price !== undefined) return product(figure(quantity), figure(price))
  return figure(found(row, 'monto', 'costo') ?? price)
}

export const rowsTotal = (rows: readonly Row[]) => sum(rows.map(rowTotal))

const isRows = (value: unknown): value is Row[] =>
  Array.isArray(value) && value.every(row => typeof row === 'object' && row !== null)

/** Of everything that a category's lists hold. */
export const listedTotal = (values: Record<string, unknown>) =>
  sum(Object.values(values).map(value => (isRows(value) ? rowsTotal(value) : 0)))

/** What a trip costs beside its lists, where it says so. */
export const tollOf = (category: Pick<CategoriaGasto, 'nombre'>, values: Record<string, unknown>) =>
  isTravel(category) && values.tiene_peaje === true ? figure(values.monto_peaje) : 0
