const LIMIT = 72

/** When a visit was made, and when its technician closed it. */
export type VisitTimes = { fecha?: string | null; fecha_cierre?: string | null }
type ExpenseWindow = { isOpen: boolean; message: string; hoursLeft: number }

/** Trips are reported within three days of the visit's end. */
export function puedeRendir({ fecha_cierre, fecha }: VisitTimes, now: number): ExpenseWindow {
  const closed = fecha_cierre || fecha
  if (!closed) return { isOpen: false, message: 'Sin fecha de cierre', hoursLeft: 0 }
  const elapsed = (now - new Date(closed).getTime()) / 3_600_000
  if (elapsed > LIMIT) {
    const message = `Han pasado ${Math.round(elapsed)} horas desde el cierre (máximo ${LIMIT}hs)`
    return { isOpen: false, message, hoursLeft: 0 }
  }
  const hoursLeft = Math.round(LIMIT - elapsed)
  return { isOpen: true, message: `Disponible por ${hoursLeft} horas más`, hoursLeft }
}
