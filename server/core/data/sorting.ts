import type { Fields } from '../fields'
import type { Key, ListOptions } from '../lists'
import { fold, foldedFields } from '../text'

/** Sorting 20,000 rows takes longer than everything else together, so each order of an unchanged list is kept. */
const orders = new WeakMap<readonly object[], Map<string, readonly object[]>>()

/**
 * The rows that pass, as the query orders them, in any of the ways that screens write it. Old links and typed addresses
 * may name what no row has: then the list keeps its own order.
 */
export function found<Row extends object>(
  rows: readonly Row[],
  { sort, sortable, fields }: ListOptions<Row>,
  query: Fields,
  passes: (row: Row) => boolean,
): Row[] {
  const asked = String(query.sort ?? query.sort_by ?? '')
  const isDown = /^desc$/i.test(String(query.direction ?? query.sort_direction ?? query.sort_order))
  const canSortBy = (order: string) => {
    const name = fieldOf(order)
    return Boolean(sortable?.[name] || fields?.includes(name)) || rows.some(row => name in row)
  }
  const order = asked && canSortBy(asked) ? (isDown ? `-${asked}` : asked) : sort
  if (!order) return rows.filter(passes)
  const name = fieldOf(order)
  const isUp = name === order
  const computed = sortable?.[name]
  if (computed) return inOrder(rows.filter(passes), computed, isUp)
  if (rows.length && !canSortBy(order)) {
    throw new Error(`No row has a field "${name}" to sort by. What isn't a field stands in "sortable".`)
  }
  const field = name as keyof Row & string
  const kept = orders.get(rows) ?? new Map<string, readonly object[]>()
  const known = kept.get(order) as readonly Row[] | undefined
  if (known) return known.filter(passes)
  const chosen = rows.filter(passes)
  // A few rows are in order sooner than all.
  if (!Object.isFrozen(rows) || chosen.length < rows.length / 4) return inOrder(chosen, field, isUp)
  const all = inOrder(rows, field, isUp)
  orders.set(rows, kept.set(order, all))
  if (chosen.length === rows.length) return [...all]
  const isChosen = new Set(chosen)
  return all.filter(row => isChosen.has(row))
}

const fieldOf = (order: string) => order.replace(/^-+/, '')

function inOrder<Row extends object>(rows: readonly Row[], key: Key<Row>, isUp: boolean): Row[] {
  const up = isUp ? 1 : -1
  const read = typeof key === 'function' ? key : (row: Row) => row[key]
  const textOf = typeof key === 'function' ? (row: Row) => fold(key(row)) : foldedFields<Row>([key])
  const placeOf = (row: Row) => {
    const value = read(row)
    return typeof value === 'number' || typeof value === 'boolean' ? Number(value) : textOf(row)
  }
  return (
    rows
      .map((row, at) => ({ row, at, place: placeOf(row) }))
      // Of two rows of one day the later one comes first where the last day does.
      .sort((a, b) => compare(a.place, b.place, up) || up * (a.at - b.at))
      .map(({ row }) => row)
  )
}

/** Empty values come last in both directions. */
function compare(a: string | number, b: string | number, up: number): number {
  if (a === b) return 0
  if (a === '') return 1
  if (b === '') return -1
  return a < b ? -up : up
}
