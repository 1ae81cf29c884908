import { encodeValue, placeholders, quoteName, type Row, type SqlValue } from './values'

/** Field name to a value, a list of values, or an object of operators such as `{ $gte: 3, $lt: 9 }`. */
export type Where = Row

export type Direction = 'asc' | 'desc' | 'ASC' | 'DESC'

type Clause = { sql: string; params: SqlValue[] }

const COMPARISONS: Record<string, string> = {
  $gt: '>',
  $gte: '>=',
  $lt: '<',
  $lte: '<=',
  $like: 'LIKE',
  $notLike: 'NOT LIKE',
}

/** The conditions joined with AND. `matchesAll` tells that no condition was given or understood. */
export function whereClause(where: Where): Clause & { matchesAll: boolean } {
  const clauses = Object.entries(where).flatMap(([field, condition]) =>
    fieldClauses(quoteName(field), condition),
  )
  return {
    sql: clauses.map(clause => clause.sql).join(' AND ') || '1=1',
    params: clauses.flatMap(clause => clause.params),
    matchesAll: clauses.length === 0,
  }
}

export function orderClause(orderBy: Record<string, Direction>): string {
  const parts = Object.entries(orderBy).map(([field, direction]) => {
    const upper = String(direction).toUpperCase()
    if (upper !== 'ASC' && upper !== 'DESC') throw new Error(`Dirección de orden no válida: ${direction}`)
    return `${quoteName(field)} ${upper}`
  })
  return parts.join(', ')
}

/**
 * What waits here is found by the index that holds nothing else. SQLite takes it only for a condition that repeats
 * the index's own, word for word.
 */
export const UNSENT = `"_sync_status" != 'synced'`

function fieldClauses(field: string, condition: unknown): Clause[] {
  if (field === '"_sync_status"' && typeof condition === 'string' && condition !== 'synced') {
    return [{ sql: `${UNSENT} AND ${field} = ?`, params: [condition] }]
  }
  if (condition === null || condition === undefined) return [{ sql: `${field} IS NULL`, params: [] }]
  if (Array.isArray(condition)) {
    return [{ sql: `${field} IN (${placeholders(condition)})`, params: condition.map(encodeValue) }]
  }
  if (!isOperators(condition)) return [{ sql: `${field} = ?`, params: [encodeValue(condition)] }]
  return Object.entries(condition).flatMap(([operator, operand]) => operatorClause(field, operator, operand))
}

function operatorClause(field: string, operator: string, operand: unknown): Clause[] {
  const comparison = COMPARISONS[operator]
  if (comparison) return [{ sql: `${field} ${comparison} ?`, params: [operand as SqlValue] }]
  if (operator === '$ne' && field === '"_sync_status"' && operand === 'synced')
    return [{ sql: UNSENT, params: [] }]
  if (operator === '$isNullOr')
    return [{ sql: `(${field} IS NULL OR ${field} = ?)`, params: [encodeValue(operand)] }]
  if (operator === '$ne') return [{ sql: `${field} != ?`, params: [encodeValue(operand)] }]
  if (operator === '$isNull') return [{ sql: `${field} IS ${operand ? '' : 'NOT '}NULL`, params: [] }]
  if (operator === '$between') {
    const [from, to] = operand as SqlValue[]
    return [{ sql: `${field} BETWEEN ? AND ?`, params: [from ?? null, to ?? null] }]
  }
  return []
}

const isOperators = (condition: unknown): condition is Row =>
  typeof condition === 'object' && !(condition instanceof Date) && !(condition instanceof Uint8Array)
