const UNITS = ['Bytes', 'KB', 'MB', 'GB']

/** "1.5 KB": the unit is chosen before the amount is rounded. */
export function fileSize(bytes: number | null | undefined): string {
  if (!bytes) return '0 Bytes'
  const power = Math.min(Math.floor(Math.log2(bytes) / 10), UNITS.length - 1)
  return `${Math.round((bytes / 1024 ** power) * 100) / 100} ${UNITS[power]}`
}
