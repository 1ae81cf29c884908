import { type IncidentRecord, type VisitWindows, WINDOW_NUMBERS } from './incident'
import { type EstadoEntry, estadosIncidente, resultadosCierre } from './QPLEstados'

type Ready = Partial<IncidentRecord> & VisitWindows

export const coordinationMeans = [
  { value: 'llamada', label: 'Llamada' },
  { value: 'whatsapp', label: 'WhatsApp' },
  { value: 'ambas', label: 'Ambas' },
] as const

/** Before an incident takes one of these states, somebody has to say how the visit was coordinated. */
export const asksForMeans = (target: string) => target === 'coordinado'

/** …or why the terminal is written off. */
export const asksForReason = (target: string) => ['equipo_retirado_qpl', 'irrecuperable'].includes(target)

export const closesTicket = (target: string) =>
  Object.hasOwn(resultadosCierre, target) && resultadosCierre[target]!.cierraTicket

export const isClosed = ({ estado }: { estado: string }) => estado === 'cerrado'

export const isTarget = (target: string) =>
  target !== 'cerrado' && (Object.hasOwn(estadosIncidente, target) || Object.hasOwn(resultadosCierre, target))

type Targets = { states: EstadoEntry[]; closing: EstadoEntry[] }

/** What an incident can become. A closed one only gets another result: to go on with it, it is reopened. */
export function targetsOf(incident?: Pick<IncidentRecord, 'estado' | 'resultado_cierre'>): Targets {
  const results = Object.values(resultadosCierre)
  if (incident && isClosed(incident)) {
    const closing = results.filter(({ id, cierraTicket }) => cierraTicket && id !== incident.resultado_cierre)
    return { states: [], closing }
  }
  const isOther = ({ id }: EstadoEntry) => id !== incident?.estado
  return {
    states: Object.values(estadosIncidente).filter(entry => entry.id !== 'cerrado' && isOther(entry)),
    closing: results.filter(entry => !Object.hasOwn(estadosIncidente, entry.id) && isOther(entry)),
  }
}

const CONFIRMED = [
  'region_validada',
  'comuna_validada',
  'direccion_validada',
  'numero_validado',
  'local_validado',
  'telefono_validado',
  'contacto_validado',
  'correo_validado',
] as const

/** What an incident lacks for its new state: someone who was reached, and a day for the visit. */
export function missingFor(target: string, incident: Ready): string | undefined {
  const isReached = CONFIRMED.some(field => incident[field])
  const hasDay = WINDOW_NUMBERS.some(number => incident[`fecha_agendamiento_${number}`])
  if (target === 'coordinado') {
    if (!isReached) return 'Debe completar al menos un dato de validación antes de marcar como coordinado'
    if (!hasDay) return 'Debe agregar al menos una fecha de coordinación antes de marcar como coordinado'
  }
  if (target === 'equipo_retirado_call') {
    if (!isReached) return 'Debe completar al menos un dato de validación antes de cerrar el ticket'
    if (!hasDay) return 'Debe agregar al menos una fecha de agendamiento antes de cerrar el ticket'
  }
  return undefined
}
