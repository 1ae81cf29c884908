/** How soon incidents of a category and priority have to be answered and solved. */
export type SlaRule = {
  id: number
  categoria: string
  prioridad: string
  minutos_respuesta: number
  minutos_resolucion: number
  /** The clock stands still while an incident is in one of these states. */
  estados_pausa: string[]
  activo: boolean
}

/** "2h 15m"; nothing is "—". */
export function inHours(minutes: number | null | undefined): string {
  if (!minutes) return '—'
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  return [hours && `${hours}h`, rest && `${rest}m`].filter(Boolean).join(' ')
}
