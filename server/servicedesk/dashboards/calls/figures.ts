import { localDay } from '../../../core/days'
import { incidents } from '../../incidents/records'
import { MAY } from '../../permissions'
import { dashboard } from '../dashboard'
import { daysOf, type Period, untilToday } from '../period'
import { average, duration, isWeekend, seeded, share } from '../seeded'

type Call = {
  day: string
  hour: number
  agent: string
  number: number
  isOutgoing: boolean
  disposition: 'ANSWERED' | 'BUSY' | 'NO ANSWER' | 'FAILED'
  /** Of the conversation. */
  seconds: number
  isRecorded: boolean
  incident?: number
  match?: 'contacto' | 'telefono_validado' | 'manual'
}

const AGENTS = ['1001', '1002', '1003', '1005', '1008', '1012']
const NUMBERS = 900

/** The call centre's own records stay there: this stands in for them, the same calls for the same day. */
function callsOn(day: string, open: number[]): Call[] {
  const next = seeded(`llamadas ${day}`)
  const count = Math.round((isWeekend(day) ? 8 : 70) * (0.7 + next() * 0.6))
  return Array.from({ length: count }, () => {
    const luck = next()
    const disposition = luck < 0.46 ? 'ANSWERED' : luck < 0.62 ? 'BUSY' : luck < 0.95 ? 'NO ANSWER' : 'FAILED'
    const isAnswered = disposition === 'ANSWERED'
    const kind = next()
    const incident = next() < 0.55 ? open[Math.floor(next() * open.length)] : undefined
    return {
      day,
      hour: 9 + Math.floor((next() + next()) * 5),
      agent: AGENTS[Math.floor(next() ** 1.4 * AGENTS.length)]!,
      number: Math.floor(next() * NUMBERS),
      isOutgoing: next() < 0.82,
      disposition,
      seconds: isAnswered ? 8 + Math.floor(next() ** 2 * 420) : 0,
      isRecorded: isAnswered && next() < 0.9,
      ...(incident && {
        incident,
        match: kind < 0.6 ? 'contacto' : kind < 0.9 ? 'telefono_validado' : 'manual',
      }),
    }
  })
}

function callsOf(period: Period): Call[] {
  const open = incidents
    .all()
    .filter(({ created_at }) => localDay(created_at) <= period.last)
    .slice(-150)
    .map(({ id }) => id)
  // A company without a service desk calls nobody.
  if (open.length === 0) return []
  return daysOf(untilToday(period)).flatMap(day => callsOn(day, open))
}

const isAnswered = ({ disposition }: Call) => disposition === 'ANSWERED'
const distinct = <Value>(calls: Call[], value: (call: Call) => Value) =>
  new Set(calls.map(value).filter(one => one !== undefined)).size
const secondsOf = (calls: Call[]) => calls.reduce((sum, { seconds }) => sum + seconds, 0)
const meanOf = (calls: Call[]) => duration(calls.length ? secondsOf(calls) / calls.length : 0)

function figuresOf(calls: Call[]) {
  const answered = calls.filter(isAnswered)
  return {
    total_llamadas: calls.length,
    contestadas: answered.length,
    tasa_contacto: share(answered.length, calls.length),
    ocupado: calls.filter(({ disposition }) => disposition === 'BUSY').length,
    sin_respuesta: calls.filter(({ disposition }) => disposition === 'NO ANSWER').length,
    destinos_contactados: distinct(answered, ({ number }) => number),
  }
}

const byDay = <Figures>(calls: Call[], figures: (ofDay: Call[]) => Figures) =>
  [...new Set(calls.map(({ day }) => day))].map(fecha => ({
    fecha,
    ...figures(calls.filter(({ day }) => day === fecha)),
  }))

function summary(period: Period) {
  const calls = callsOf(period)
  const outgoing = calls.filter(({ isOutgoing }) => isOutgoing).length
  const hours = [...new Set(calls.map(({ hour }) => hour))].sort((a, b) => a - b)
  return {
    ...figuresOf(calls),
    salientes: outgoing,
    entrantes: calls.length - outgoing,
    avg_duracion_efectiva: meanOf(calls.filter(isAnswered)),
    con_grabacion: calls.filter(({ isRecorded }) => isRecorded).length,
    destinos_unicos: distinct(calls, ({ number }) => number),
    por_hora: hours.map(hora => ({ hora, total: calls.filter(({ hour }) => hour === hora).length })),
    diario: byDay(calls, ofDay => ({ total: ofDay.length })),
  }
}

function contactability(period: Period) {
  const calls = callsOf(period)
  const answered = calls.filter(isAnswered)
  const tried = distinct(calls, ({ number }) => number)
  const reached = distinct(answered, ({ number }) => number)
  const dispositions = ['ANSWERED', 'NO ANSWER', 'BUSY', 'FAILED'] as const
  return {
    destinos_intentados: tried,
    destinos_contactados: reached,
    tasa_destino_contacto: share(reached, tried),
    intentos_promedio: average(calls.length, reached),
    embudo: {
      realizadas: calls.length,
      contestadas: answered.length,
      conversacion_efectiva: answered.filter(({ seconds }) => seconds > 30).length,
      con_grabacion: answered.filter(({ seconds, isRecorded }) => seconds > 30 && isRecorded).length,
    },
    distribucion: dispositions.map(disposition => {
      const total = calls.filter(call => call.disposition === disposition).length
      return { disposition, total, porcentaje: share(total, calls.length) }
    }),
    tasa_diaria: byDay(calls, ofDay => {
      const contestadas = ofDay.filter(isAnswered).length
      return { total: ofDay.length, contestadas, tasa: share(contestadas, ofDay.length) }
    }),
  }
}

function agents(period: Period) {
  const calls = callsOf(period)
  return {
    agentes: AGENTS.map(agente => ({ agente, own: calls.filter(({ agent }) => agent === agente) }))
      .filter(({ own }) => own.length > 0)
      .map(({ agente, own }) => ({
        agente,
        extension: agente,
        ...figuresOf(own),
        avg_duracion_fmt: meanOf(own.filter(isAnswered)),
        tiempo_total_fmt: duration(secondsOf(own)),
        destinos_intentados: distinct(own, ({ number }) => number),
      }))
      .sort((a, b) => b.total_llamadas - a.total_llamadas),
  }
}

function linked(period: Period) {
  const calls = callsOf(period)
  const ofIncidents = calls.filter(({ incident }) => incident !== undefined)
  const perIncident = new Map<number, number>()
  for (const { incident } of ofIncidents) perIncident.set(incident!, (perIncident.get(incident!) ?? 0) + 1)
  const reached = distinct(ofIncidents.filter(isAnswered), ({ incident }) => incident)
  const counts = [...new Set(perIncident.values())].sort((a, b) => a - b)
  const kinds = ['contacto', 'telefono_validado', 'manual'] as const
  return {
    total_llamadas_periodo: calls.length,
    llamadas_vinculadas: ofIncidents.length,
    tasa_vinculacion: share(ofIncidents.length, calls.length),
    incidentes_con_llamada: perIncident.size,
    incidentes_contactados: reached,
    tasa_efectividad: share(reached, perIncident.size),
    promedio_llamadas_por_incidente: average(ofIncidents.length, perIncident.size),
    distribucion_llamadas: counts.map(cantidad_llamadas => ({
      cantidad_llamadas,
      cantidad_incidentes: [...perIncident.values()].filter(count => count === cantidad_llamadas).length,
    })),
    tipos_match: kinds.map(tipo_match => ({
      tipo_match,
      total: ofIncidents.filter(({ match }) => match === tipo_match).length,
    })),
    vinculacion_diaria: byDay(ofIncidents, ofDay => ({
      total_llamadas: ofDay.length,
      contestadas: ofDay.filter(isAnswered).length,
      incidentes: distinct(ofDay, ({ incident }) => incident),
    })),
  }
}

export default dashboard('qpl.dashboard-llamadas', {
  permission: MAY.seeCallFigures,
  screen: 'servicedesk/dashboards/calls/DashboardLlamadas',
  tabs: {
    resumen: { label: 'Resumen', figures: summary },
    contactabilidad: { label: 'Contactabilidad', figures: contactability },
    agentes: { label: 'Agentes', figures: agents },
    incidentes: { label: 'Incidentes', figures: linked },
  },
})
