import { formatDateTime } from '@/lib/format'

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

/** What an incident has taken of the time that its rule allows, in minutes. */
export type SlaTime = {
  limite: number
  minutos: number
  /** It was answered, or solved. */
  terminado: boolean
  /** When the time is up; nothing while the clock stands still. */
  vence: string | null
}

export type SlaState = {
  respuesta: SlaTime
  /** Some rules only ask for an answer. */
  resolucion: SlaTime | null
  en_pausa: boolean
}

export const isLate = ({ minutos, limite }: SlaTime): boolean => minutos > limite

/** An open incident whose time is up; `atraso` in minutes. */
export type LateIncident = {
  id: number
  numero: string
  comercio: string
  prioridad: string
  plazo: 'respuesta' | 'resolucion'
  atraso: number
}

/** "En plazo: 45m", "Vence el 07-03-2025, 14:20" */
export function slaWords(time: SlaTime): { tone: 'success' | 'error' | 'info' | 'neutral'; text: string } {
  const { minutos, limite, terminado, vence } = time
  const taken = inHours(Math.max(1, minutos))
  if (terminado) {
    return isLate(time)
      ? { tone: 'error', text: `Fuera de plazo: ${taken}` }
      : { tone: 'success', text: `En plazo: ${taken}` }
  }
  if (isLate(time)) return { tone: 'error', text: `Vencido hace ${inHours(minutos - limite)}` }
  if (!vence) return { tone: 'neutral', text: `En pausa, quedan ${inHours(Math.max(1, limite - minutos))}` }
  return { tone: 'info', text: `Vence el ${formatDateTime(vence)}` }
}
