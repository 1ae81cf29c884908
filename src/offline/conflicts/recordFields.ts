import type { Row } from '@/offline/store/values'

const SHOWN = 5

/** The record's own data, without its keys and what this device notes about it. */
const ownFields = (record: Row): [string, unknown][] =>
  Object.entries(record).filter(([name]) => name !== 'id' && !name.startsWith('_'))

/** Enough to know the record again. */
export const firstFields = (record: Row) => ownFields(record).slice(0, SHOWN)

export type Difference = { name: string; local: unknown; server: unknown }

/** What the two versions disagree on, where the first fields don't show it side by side. */
export function hiddenDifferences(local: Row, server: Row): Difference[] {
  const isInSight = (record: Row, name: string) => firstFields(record).some(([field]) => field === name)
  return ownFields(server)
    .filter(([name, value]) => name !== 'updated_at' && differ(local[name], value))
    .filter(([name]) => !isInSight(local, name) || !isInSight(server, name))
    .map(([name, value]) => ({ name, local: local[name], server: value }))
}

/** The device keeps yes and no as numbers, and nothing as null. */
export const differ = (one: unknown, other: unknown) => comparable(one) !== comparable(other)

const comparable = (value: unknown) => (typeof value === 'boolean' ? String(Number(value)) : showValue(value))

export function showValue(value: unknown): string {
  if (value === null || value === undefined || value === '') return '-'
  return typeof value === 'object' ? JSON.stringify(value, null, 2) : String(value)
}
