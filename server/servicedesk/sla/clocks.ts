import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { isLate, type LateIncident, type SlaRule, type SlaState, type SlaTime } from '@/servicedesk/model/sla'
import { bareState } from '@/servicedesk/model/visitStage'
import { now, nowIso } from '../../core/clock'
import { collection, type Saved } from '../../core/records'
import { fold } from '../../core/text'
import { activities } from '../incidents/activities'
import { categoryOf, type Incident, incidents, merchantName } from '../incidents/records'
import { slaRules } from './records'

/** What an incident has taken so far, and the rule that was in force when it came in. */
type SlaClock = Pick<SlaRule, 'minutos_respuesta' | 'minutos_resolucion' | 'estados_pausa'> & {
  /** The incident's. */
  id: number
  /** It stands still: somebody else has to act, or nobody any more. */
  detenido_desde?: string | null
  /** Milliseconds for which it stood still before. */
  detenido: number
  /** Milliseconds until somebody did something about the incident. */
  respuesta?: number | null
}

const clocks = collection<SlaClock>('qpl_sla_relojes', { defaults: { detenido: 0 } })

const ruleFor = (incident: Incident) => {
  const category = fold(categoryOf(incident))
  return slaRules.first(
    ({ activo, prioridad, categoria }) =>
      activo && prioridad === incident.prioridad && fold(categoria) === category,
  )
}

/** Begins to measure an incident, or goes on by the rule of its new priority. */
export function measure(incident: Saved<Incident>): void {
  const rule = ruleFor(incident)
  const known = clocks.find(incident.id)
  if (!rule) {
    if (known) clocks.remove(known.id)
    return
  }
  const { minutos_respuesta, minutos_resolucion, estados_pausa } = rule
  const limits = { minutos_respuesta, minutos_resolucion, estados_pausa }
  if (known) clocks.update(known.id, limits)
  else clocks.create({ id: incident.id, detenido: 0, ...limits })
  follow(incident)
}

/** Stops with the states in which the desk can't go on, and goes on after them. */
function follow({ id, estado, fecha_cierre }: Incident): void {
  const clock = clocks.find(id)
  if (!clock) return
  const { estados_pausa, detenido, detenido_desde: since } = clock
  const isClosed = countsAsClosed(estado)
  const stands = isClosed || estados_pausa.includes(bareState(estado))
  if (stands && !since) {
    clocks.update(id, { detenido_desde: (isClosed && fecha_cierre) || nowIso() })
  } else if (!stands && since) {
    clocks.update(id, { detenido: detenido + now() - Date.parse(since), detenido_desde: null })
  }
}

incidents.whenSaved(({ action, record, before }) => {
  if (action === 'removed') {
    if (clocks.find(record.id)) clocks.remove(record.id)
  } else if (record.prioridad !== before?.prioridad || record.categoria !== before.categoria) measure(record)
  else if (record.estado !== before.estado) follow(record)
})

/** Whoever is given an incident hasn't answered it yet. */
const isAnswer = (tipo: string) => tipo !== 'cambio_asignacion'

activities.whenSaved(({ action, record }) => {
  if (action === 'created' && isAnswer(record.tipo)) answered(record.qpl_incidente_id)
})

export function answered(id: number, at = now()): void {
  const clock = clocks.find(id)
  const incident = incidents.find(id)
  if (clock && incident && !clock.respuesta) clocks.update(id, { respuesta: elapsed(clock, incident, at) })
}

/** At least a moment, in milliseconds. */
function elapsed(
  { detenido, detenido_desde: since }: SlaClock,
  { created_at }: { created_at: string },
  at = now(),
): number {
  const until = since ? Math.min(at, Date.parse(since)) : at
  return Math.max(1, until - Date.parse(created_at) - detenido)
}

const MINUTE = 60_000

/** How an incident does against its rule; nothing where none was in force. */
export function slaOf(incident: Pick<Saved<Incident>, 'id' | 'estado' | 'created_at'>): SlaState | null {
  const clock = clocks.find(incident.id)
  if (!clock) return null
  const isOver = countsAsClosed(incident.estado)
  const taken = elapsed(clock, incident)
  const against = (limite: number, spent: number | null | undefined): SlaTime => ({
    limite,
    minutos: Math.floor((spent ?? taken) / MINUTE),
    terminado: isOver || Boolean(spent),
    vence: spent || clock.detenido_desde ? null : new Date(now() + limite * MINUTE - taken).toISOString(),
  })
  return {
    respuesta: against(clock.minutos_respuesta, clock.respuesta),
    resolucion: clock.minutos_resolucion ? against(clock.minutos_resolucion, null) : null,
    en_pausa: !isOver && Boolean(clock.detenido_desde),
  }
}

/** Open ones that nobody answered or solved in time, the longest overdue first. */
export function lateIncidents(): LateIncident[] {
  return clocks
    .all()
    .flatMap(({ id }) => {
      const incident = incidents.find(id)
      const state = incident && !countsAsClosed(incident.estado) && slaOf(incident)
      if (!incident || !state) return []
      const { respuesta, resolucion } = state
      const late = [resolucion, respuesta].find(time => time && !time.terminado && isLate(time))
      if (!late) return []
      return {
        id,
        numero: incident.incidente,
        comercio: merchantName(incident),
        prioridad: incident.prioridad,
        plazo: late === respuesta ? ('respuesta' as const) : ('resolucion' as const),
        atraso: late.minutos - late.limite,
      }
    })
    .sort((a, b) => b.atraso - a.atraso)
}
