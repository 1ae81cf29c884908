import { chatNumber } from '@/lib/phones'
import { calls } from '../../../callcentre/records'
import { localDay, localTime } from '../../../core/days'
import { incidents } from '../../incidents/records'
import { merchantContacts } from '../../merchants/records'
import { MAY } from '../../permissions'
import { dashboard } from '../dashboard'
import type { Period } from '../period'
import { average, duration, share } from '../seeded'

type Call = {
  day: string
  hour: number
  agent: string
  extension: string
  /** Of the other side. */
  number: string
  isOutgoing: boolean
  disposition: string | null
  /** Of the conversation. */
  seconds: number
  isRecorded: boolean
  incident?: number
  match?: 'contacto' | 'telefono_validado' | 'manual'
}

type Known = { id: number; created_at: string }

/** Which incident a call was about: the newest one, by then, of whoever has the number. */
function incidentFinder() {
  const confirmed = new Map<string, Known[]>()
  const ofMerchants = new Map<string, Known[]>()
  const note = (map: Map<string, Known[]>, key: string, incident: Known) => {
    const known = map.get(key)
    if (known) known.push(incident)
    else map.set(key, [incident])
  }
  for (const incident of incidents.all()) {
    note(ofMerchants, incident.codigo_comercio, incident)
    if (incident.telefono_validado) note(confirmed, chatNumber(incident.telefono_validado), incident)
  }
  const merchants = new Map(
    merchantContacts
      .all()
      .flatMap(({ telefono, codigo_comercio }) =>
        telefono ? [[chatNumber(telefono), codigo_comercio] as const] : [],
      ),
  )
  const newest = (known: Known[] = [], moment: string) =>
    known.findLast(({ created_at }) => created_at <= moment)?.id
  return (number: string, moment: string): Pick<Call, 'incident' | 'match'> => {
    const own = newest(confirmed.get(number), moment)
    if (own !== undefined) return { incident: own, match: 'telefono_validado' }
    const incident = newest(ofMerchants.get(merchants.get(number) ?? ''), moment)
    return incident === undefined ? {} : { incident, match: 'contacto' }
  }
}

/** Those that the call centre keeps. Its own telephones have short numbers. */
function callsOf(period: Period): Call[] {
  const find = incidentFinder()
  return calls.all().flatMap(({ calldate, src, dst, agente_nombre, disposition, billsec, audio }) => {
    const day = localDay(calldate)
    if (day < period.first || day > period.last) return []
    const isOutgoing = /^\d{1,6}$/.test(src ?? '')
    const [extension, number] = isOutgoing ? [src, dst] : [dst, src]
    const other = chatNumber(number ?? '')
    return {
      day,
      hour: Number(localTime(calldate).slice(11, 13)),
      agent: agente_nombre || extension || '-',
      extension: extension ?? '-',
      number: other,
      isOutgoing,
      disposition,
      seconds: billsec ?? 0,
      isRecorded: Boolean(audio),
      ...find(other, calldate),
    }
  })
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
  [...new Set(calls.map(({ day }) => day))].sort().map(fecha => ({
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
    agentes: [...new Set(calls.map(({ agent }) => agent))]
      .map(agente => ({ agente, own: calls.filter(({ agent }) => agent === agente) }))
      .map(({ agente, own }) => ({
        agente,
        extension: own[0]!.extension,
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
