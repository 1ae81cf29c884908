/*
 * Turns phone calls into the figures of a four-tab dashboard. Calls come from two sources: the
 * call centre's records, linked to an incident by telephone number, and the desk's notes on
 * incidents, which either confirm a recorded call or add one of their own. Each tab starts from
 * callsOf, which merges both sources for the period into one list ordered by moment, and then just
 * counts, groups and averages. Nothing is kept between requests, but the order of that list
 * matters to some of the counts.
 */
import { chatNumber } from '@/lib/phones'
import { agents, calls } from '../../../callcentre/records'
import { localDay, localTime } from '../../../core/days'
import { calls as notedCalls } from '../../incidents/page/calls'
import { type Incident, incidents } from '../../incidents/records'
import { merchantContacts } from '../../merchants/records'
import { MAY } from '../../permissions'
import { dashboard } from '../dashboard'
import { isWithin, type Period } from '../period'
import { average, duration, share } from '../rates'

/**
 * One shape for calls of both sources, so that the figures needn't know where a call came from.
 * `incident` and `match` are set together or are both absent.
 */
type Call = {
  moment: string
  day: string
  hour: number
  /** Of the call centre; whoever used another telephone goes by name. */
  extension: string
  name?: string | null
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
  // Both maps are built once and then serve every lookup. Their lists keep the order of
  // `incidents.all()`, and "newest" below means last in that order, so it depends on the records
  // coming oldest first.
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
  // From telephone to merchant. When two contacts share a number, the later one in the records
  // wins.
  const merchants = new Map(
    merchantContacts
      .all()
      .flatMap(({ telefono, codigo_comercio }) =>
        telefono ? [[chatNumber(telefono), codigo_comercio] as const] : [],
      ),
  )
  // Moments are compared as text, which needs both in the same ISO form. An incident created after
  // the call is passed over, so a call is never linked to something that didn't exist yet.
  const newest = (known: Known[] = [], moment: string) =>
    known.findLast(({ created_at }) => created_at <= moment)?.id
  // A number confirmed on an incident outranks one that merely belongs to a contact of the
  // merchant, even if the merchant has a newer incident. Without any incident the result is empty,
  // and spreading it into a call adds no keys.
  return (number: string, moment: string): Pick<Call, 'incident' | 'match'> => {
    const own = newest(confirmed.get(number), moment)
    if (own !== undefined) return { incident: own, match: 'telefono_validado' }
    const incident = newest(ofMerchants.get(merchants.get(number) ?? ''), moment)
    return incident === undefined ? {} : { incident, match: 'contacto' }
  }
}

/**
 * Day and hour are both local, so a call late in the evening counts on the day the desk lived
 * through. The hour is cut from the local time's text: "09" becomes 9.
 */
const placeOf = (moment: string) => ({
  moment,
  day: localDay(moment),
  hour: Number(localTime(moment).slice(11, 13)),
})

/** Those that the call centre keeps. Its own telephones have short numbers. */
function recordedCalls(period: Period): Call[] {
  const find = incidentFinder()
  return calls.all().flatMap(({ calldate, src, dst, agente_nombre, disposition, billsec, audio }) => {
    const place = placeOf(calldate)
    if (!isWithin(period, place.day)) return []
    // One to six digits as the source mean that the desk dialled: from '205' the call is outgoing,
    // and the destination is the other side. A missing source counts as incoming.
    const isOutgoing = /^\d{1,6}$/.test(src ?? '')
    const [extension, number] = isOutgoing ? [src, dst] : [dst, src]
    // Brought to the same form as the keys of the finder's maps; otherwise equal telephones
    // written differently wouldn't meet.
    const other = chatNumber(number ?? '')
    return {
      ...place,
      extension: extension || agente_nombre || '-',
      name: agente_nombre,
      number: other,
      isOutgoing,
      disposition,
      seconds: billsec ?? 0,
      isRecorded: Boolean(audio),
      ...find(other, calldate),
    }
  })
}

/**
 * Translates the desk's results into the dispositions of the call centre, so that both kinds of
 * call are counted alike. A result that isn't listed becomes 'NO ANSWER' in callsOf.
 */
const OUTCOMES: Record<string, string> = {
  contestada: 'ANSWERED',
  ocupado: 'BUSY',
  numero_equivocado: 'FAILED',
}
/** Whoever notes a call on its incident does so soon after it. */
const NOTED_WITHIN = 3_600_000

/**
 * The validated telephone comes first, because callsOf takes the first one as the number of a call
 * that it has to add. Missing telephones are dropped, so the list may be empty.
 */
function phonesOf({ telefono_validado, codigo_comercio }: Incident): string[] {
  const people = merchantContacts.where({ codigo_comercio }).map(({ telefono }) => telefono)
  return [telefono_validado, ...people].flatMap(phone => (phone ? chatNumber(phone) : []))
}

/**
 * What the desk notes on an incident says for certain what a call was about. Where the call centre has no such call,
 * somebody took another telephone.
 */
function callsOf(period: Period): Call[] {
  // Sorts in place, which does no harm: the arrays given to it are made afresh for each request.
  const inOrder = (calls: Call[]) => calls.sort((a, b) => a.moment.localeCompare(b.moment))
  // Sorted before the search below, so that `findLast` gives the latest call that fits.
  const recorded = inOrder(recordedCalls(period))
  const elsewhere: Call[] = []
  for (const { created_at, qpl_incidente_id, usuario, resultado_llamada, duracion } of notedCalls.all()) {
    const place = placeOf(created_at)
    const incident = incidents.find(qpl_incidente_id)
    if (!incident || !isWithin(period, place.day)) continue
    const phones = phonesOf(incident)
    const link = { incident: incident.id, match: 'manual' as const }
    // A note claims the last call to or from one of the incident's telephones in the hour before
    // it. With calls at 10:00 and 10:20, a note at 10:30 takes the one at 10:20. A call already
    // marked 'manual' is left out, so two notes never share one call.
    const call = recorded.findLast(({ moment, number, match }) => {
      if (match === 'manual' || !phones.includes(number)) return false
      const since = Date.parse(created_at) - Date.parse(moment)
      return since >= 0 && since <= NOTED_WITHIN
    })
    const name = usuario?.nombre
    // Replaces whatever incident the number alone had suggested. Without a matching call, the note
    // itself becomes one: it takes the note's moment, counts as outgoing, and its minutes become
    // seconds, so 3 gives 180.
    if (call) Object.assign(call, link)
    else
      elsewhere.push({
        ...place,
        ...link,
        extension: agents.first({ nombre: name })?.xcally_internal ?? name ?? '-',
        name,
        number: phones[0] ?? incident.codigo_comercio,
        isOutgoing: true,
        disposition: OUTCOMES[resultado_llamada] ?? 'NO ANSWER',
        seconds: (duracion ?? 0) * 60,
        isRecorded: false,
      })
  }
  // Sorted again, since the added calls stand at the end. triesUntilAnswer and byAgent rely on
  // this order.
  return inOrder([...recorded, ...elsewhere])
}

const isAnswered = ({ disposition }: Call) => disposition === 'ANSWERED'
/**
 * Undefined values are left out, so calls without an incident don't count as one more incident.
 */
const distinct = <Value>(calls: Call[], value: (call: Call) => Value) =>
  new Set(calls.map(value).filter(one => one !== undefined)).size
/** Numbers that the desk dialled, not those of people who rang it. */
const dialled = (calls: Call[]) =>
  distinct(
    calls.filter(({ isOutgoing }) => isOutgoing),
    ({ number }) => number,
  )
const secondsOf = (calls: Call[]) => calls.reduce((sum, { seconds }) => sum + seconds, 0)
/**
 * Zero for an empty list, which would otherwise divide zero by zero.
 */
const meanOf = (calls: Call[]) => duration(calls.length ? secondsOf(calls) / calls.length : 0)

/**
 * Shared by the summary and the agents' table. 'FAILED' calls and those without a disposition
 * appear in the total alone, so the three outcomes may add up to less than it.
 */
function figuresOf(calls: Call[]) {
  const answered = calls.filter(isAnswered)
  return {
    total_llamadas: calls.length,
    contestadas: answered.length,
    tasa_contacto: share(answered.length, calls.length),
    ocupado: calls.filter(({ disposition }) => disposition === 'BUSY').length,
    sin_respuesta: calls.filter(({ disposition }) => disposition === 'NO ANSWER').length,
    destinos_contactados: dialled(answered),
  }
}

/**
 * Days without calls get no row. Each call falls on one day, so the rows add up to the whole.
 */
const byDay = <Figures>(calls: Call[], figures: (ofDay: Call[]) => Figures) =>
  [...new Set(calls.map(({ day }) => day))].sort().map(fecha => ({
    fecha,
    ...figures(calls.filter(({ day }) => day === fecha)),
  }))

function summary(period: Period) {
  const calls = callsOf(period)
  const outgoing = calls.filter(({ isOutgoing }) => isOutgoing).length
  // The comparison is numeric because a plain sort goes by text and would put 10 before 9.
  const hours = [...new Set(calls.map(({ hour }) => hour))].sort((a, b) => a - b)
  return {
    ...figuresOf(calls),
    salientes: outgoing,
    entrantes: calls.length - outgoing,
    avg_duracion_efectiva: meanOf(calls.filter(isAnswered)),
    con_grabacion: calls.filter(({ isRecorded }) => isRecorded).length,
    destinos_unicos: dialled(calls),
    por_hora: hours.map(hora => ({ hora, total: calls.filter(({ hour }) => hour === hora).length })),
    diario: byDay(calls, ofDay => ({ total: ofDay.length })),
  }
}

/** Of all numbers that answered: how often each was dialled until it did. */
function triesUntilAnswer(calls: Call[]): number {
  // A number stops counting once it has answered. Dialled as busy, no answer, answered, answered,
  // it gives 3; one that never answered gives 0. This needs the calls in order of time.
  const tries = new Map<string, { count: number; isReached: boolean }>()
  for (const call of calls.filter(({ isOutgoing }) => isOutgoing)) {
    const { count, isReached } = tries.get(call.number) ?? { count: 0, isReached: false }
    if (!isReached) tries.set(call.number, { count: count + 1, isReached: isAnswered(call) })
  }
  return [...tries.values()].reduce((sum, { count, isReached }) => sum + (isReached ? count : 0), 0)
}

function contactability(period: Period) {
  const calls = callsOf(period)
  // Each step of the funnel below is a subset of the one before it. A conversation must last more
  // than 30 seconds, so one of exactly 30 is left out.
  const answered = calls.filter(isAnswered)
  const tried = dialled(calls)
  const reached = dialled(answered)
  const dispositions = ['ANSWERED', 'NO ANSWER', 'BUSY', 'FAILED'] as const
  return {
    destinos_intentados: tried,
    destinos_contactados: reached,
    tasa_destino_contacto: share(reached, tried),
    intentos_promedio: average(triesUntilAnswer(calls), reached),
    embudo: {
      realizadas: calls.length,
      contestadas: answered.length,
      conversacion_efectiva: answered.filter(({ seconds }) => seconds > 30).length,
      con_grabacion: answered.filter(({ seconds, isRecorded }) => seconds > 30 && isRecorded).length,
    },
    distribucion: dispositions.map(disposition => {
      // Shares are of all calls. Those with another disposition, or none, are in the divisor but
      // have no row, so the shares needn't reach the whole.
      const total = calls.filter(call => call.disposition === disposition).length
      return { disposition, total, porcentaje: share(total, calls.length) }
    }),
    tasa_diaria: byDay(calls, ofDay => {
      const contestadas = ofDay.filter(isAnswered).length
      return { total: ofDay.length, contestadas, tasa: share(contestadas, ofDay.length) }
    }),
  }
}

function byAgent(period: Period) {
  // Calls are grouped by telephone, not by person. In each row `agente` is that telephone and
  // `extension` is the name on its latest call that has one. The busiest telephones come first.
  const calls = callsOf(period)
  return {
    agentes: [...new Set(calls.map(({ extension }) => extension))]
      .map(agente => ({ agente, own: calls.filter(({ extension }) => extension === agente) }))
      .map(({ agente, own }) => ({
        agente,
        // By which people know whose telephone it is.
        extension: own.findLast(({ name }) => name)?.name ?? null,
        ...figuresOf(own),
        avg_duracion_fmt: meanOf(own.filter(isAnswered)),
        tiempo_total_fmt: duration(secondsOf(own)),
        destinos_intentados: dialled(own),
      }))
      .sort((a, b) => b.total_llamadas - a.total_llamadas),
  }
}

function linked(period: Period) {
  const calls = callsOf(period)
  const ofIncidents = calls.filter(({ incident }) => incident !== undefined)
  // Calls per incident, from which the distribution is made. Incidents with 1, 1 and 3 calls give
  // two rows, two incidents with 1 call and one with 3, and a mean of 5 / 3.
  const perIncident = new Map<number, number>()
  for (const { incident } of ofIncidents) perIncident.set(incident!, (perIncident.get(incident!) ?? 0) + 1)
  // Counts incidents with at least one answered call, however many were answered.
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

/**
 * The keys of `tabs` are what the client asks for. Their order is also that of the sheets in the
 * exported workbook, which works out all four tabs for the same period.
 */
export default dashboard('qpl.dashboard-llamadas', {
  permission: MAY.seeCallFigures,
  screen: 'servicedesk/dashboards/calls/DashboardLlamadas',
  tabs: {
    resumen: { label: 'Resumen', figures: summary },
    contactabilidad: { label: 'Contactabilidad', figures: contactability },
    agentes: { label: 'Agentes', figures: byAgent },
    incidentes: { label: 'Incidentes', figures: linked },
  },
})
