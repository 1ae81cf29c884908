/*
 * Measures how long a technician has had an incident and grades it by urgency. The clock is a
 * parameter, so a caller can fix it.
 */
import { toDate } from '@/lib/format'
import { type BoardRow, technicianState } from '@/servicedesk/terreno/boardRow'

type WaitingTime = { text: string; level: 'normal' | 'alerta' | 'critico' }

type Assigned = Pick<BoardRow, 'estado_tecnico' | 'fecha_asignacion_tecnico' | 'updated_at' | 'created_at'>

const OVER = ['finalizado', 'cancelado']

/** How long an incident has been with its technician; nothing once the visit is over. */
export function waitingTime(row: Assigned, now = Date.now()): WaitingTime | null {
  if (OVER.includes(technicianState(row))) return null
  // `||` lets an empty date fall through to the next one as well.
  const since = toDate(row.fecha_asignacion_tecnico || row.updated_at || row.created_at)?.getTime()
  // A start in the future counts as not yet waiting.
  if (since === undefined || since > now) return null
  const minutes = Math.floor((now - since) / 60_000)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)
  // 3180 minutes are 53 hours, so 2 days and 5 hours: an alert.
  if (days > 0) return { text: `${days}d ${hours % 24}h`, level: days >= 3 ? 'critico' : 'alerta' }
  if (hours > 0) return { text: `${hours}h ${minutes % 60}m`, level: hours >= 8 ? 'alerta' : 'normal' }
  return { text: `${minutes}m`, level: 'normal' }
}
