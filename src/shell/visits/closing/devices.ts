/** A device that leaves with the technician. */
export type Device = {
  /** Stays with the row while others come and go, and in a draft that a later page takes up. */
  key: string
  serie: string
  modelo: string
}

export const emptyDevice = (): Device => ({
  key: `equipo-${Math.random().toString(36).slice(2)}`,
  serie: '',
  modelo: '',
})

/** One row for each device; lowering the number drops the last ones. Anything but a whole number counts as one. */
export function resized<Row>(rows: readonly Row[], count: number, empty: () => Row, most = Infinity): Row[] {
  const wanted = Number.isInteger(count) ? Math.min(Math.max(count, 1), most) : 1
  const missing = Math.max(0, wanted - rows.length)
  return [...rows.slice(0, wanted), ...Array.from({ length: missing }, empty)]
}
