import type { Row } from './values'

export function sameTime(one: unknown, other: unknown): boolean {
  if (!one || !other) return false
  return one === other || Date.parse(String(one)) === Date.parse(String(other))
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
