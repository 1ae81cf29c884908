type Ended = { numero_visita?: number | null; fecha_cierre?: string | null }

/**
 * The visits with one that came in late and decides nothing: it stands before those that were made after it, since the
 * last one says how the record stands, and who is paid for it. Its number is the next one all the same: receipts and trips
 * name visits by theirs.
 */
export function withLate<Visit extends Ended>(visits: readonly Visit[], late: Visit): Visit[] {
  const numbered: Visit[] = visits.map((visit, index) => ({
    ...visit,
    numero_visita: visit.numero_visita ?? index + 1,
  }))
  const isLater = ({ fecha_cierre }: Ended) =>
    Date.parse(fecha_cierre ?? '') > Date.parse(late.fecha_cierre ?? '')
  const place = numbered.findIndex(isLater)
  return place < 0 ? [...numbered, late] : numbered.toSpliced(place, 0, late)
}
