import type { Row } from './values'

/** Whether a version is newer than the one known here. Without a time on either side it may be. */
export function isNewer(time: unknown, known: unknown): boolean {
  if (!time || !known) return true
  return time !== known && !(Date.parse(String(time)) <= Date.parse(String(known)))
}

/** Whether the server's row holds everything that was sent, allowing for how servers tidy values up. */
export function saysTheSame(serverRow: Row, sent: Row): boolean {
  return Object.entries(sent).every(([name, value]) => !(name in serverRow) || alike(serverRow[name], value))
}

export function alike(one: unknown, other: unknown): boolean {
  const [first, second] = [plain(one), plain(other)]
  return first === second || (first !== '' && second !== '' && Number(first) === Number(second))
}

function plain(value: unknown): string {
  if (value === null || value === undefined) return ''
  if (typeof value === 'boolean') return value ? '1' : '0'
  return typeof value === 'object' ? JSON.stringify(value) : String(value).trim()
}
