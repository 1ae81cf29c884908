/*
 * Gives the metrics page its figures for a period: the current month up to today when it opens,
 * and then whichever days the reader asks for. Both routes need the same permission and end in
 * `metricsBetween`, which adds up the daily counts of `trafficBetween`. The states of
 * conversations are the exception, since those with kept messages are counted by their present
 * state. Averages and shares are worked out from the sums of the whole period, so a busy day
 * weighs more than a quiet one.
 */
import type { ChannelMetrics, Ranked, TrendDay } from '@/messaging/model/channelMetrics'
import { localDay, today } from '../../core/days'
import { refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { personName } from '../../core/staff'
import { matches, required, validate } from '../../core/validation'
import { moduleIsOn } from '../officialInbox/assignment/assignmentRules'
import { inboxConversations, inboxMessages } from '../officialInbox/records'
import { MAY } from '../permissions'
import { addUp, counted, grouped, type TrafficDay, trafficBetween } from './traffic'

const sees = { permission: MAY.seeFigures }
/**
 * Years first and leading zeros make days sort as plain strings, which the comparisons of periods
 * here rely on.
 */
const A_DAY = /^\d{4}-(0\d|1[0-2])-([0-2]\d|3[01])$/

export default [
  get('whatsapp.chat-oficial.metricas.index', sees, () =>
    page('messaging/metrics/Metricas', {
      resumenInicial: metricsBetween(`${today().slice(0, 8)}01`, today()),
      tieneQpl: moduleIsOn('qpl'),
    }),
  ),
  post('whatsapp.chat-oficial.metricas.obtener', sees, () => {
    const { fecha_inicio, fecha_fin } = validate(
      { fecha_inicio: [required, matches(A_DAY)], fecha_fin: [required, matches(A_DAY)] },
      { labels: { fecha_inicio: 'Desde', fecha_fin: 'Hasta' } },
    )
    // Equal ends pass, as a single day is a valid period.
    if (fecha_inicio > fecha_fin) throw refused('El periodo termina antes de comenzar.')
    return { success: true, metricas: metricsBetween(fecha_inicio, fecha_fin) }
  }),
]

function metricsBetween(first: string, last: string): ChannelMetrics {
  const traffic = trafficBetween(first, last)
  const sum = (figure: (day: TrafficDay) => number) => traffic.reduce((total, day) => total + figure(day), 0)
  const merged = (figures: (day: TrafficDay) => Record<string, number>) => addUp(traffic.map(figures))

  const received = sum(day => day.recibidos)
  const sent = sum(day => day.salientes.total)
  // Counted day by day: a conversation that goes on for three days adds 3, and the averages and
  // shares below are built on that number.
  const talks = sum(day => day.conversaciones.total)
  const unanswered = sum(day => day.conversaciones.sin_respuesta)
  const withIncident = sum(day => day.conversaciones.con_incidente)
  const kinds = merged(day => day.por_tipo)
  // Archived days bring the states in which conversations ended. Days counted from kept messages
  // leave `terminadas` empty, and `presentStates` fills in for them.
  const states = addUp([...traffic.map(day => day.terminadas), presentStates(first, last)])
  const answers = traffic.flatMap(day => day.respuestas)
  const waits = answers.map(({ segundos }) => segundos)
  // A day can come twice, from the archive and from the kept messages, so its parts are brought
  // together before the days are listed.
  const byDay = [...grouped(traffic, ({ fecha }) => fecha)].sort(([a], [b]) => a.localeCompare(b))

  return {
    resumen: {
      total_mensajes: received + sent,
      mensajes_enviados: sent,
      mensajes_recibidos: received,
      mensajes_templates: kinds.template ?? 0,
      conversaciones_nuevas: sum(day => day.conversaciones.nuevas),
      conversaciones_cerradas: (states.resuelta ?? 0) + (states.cerrada ?? 0),
      conversaciones_activas: (states.abierta ?? 0) + (states.en_proceso ?? 0),
      agentes_activos: new Set(answers.map(({ agente }) => agente)).size,
      tasa_respuesta: talks ? share(talks - unanswered, talks) : 0,
      conversaciones_sin_respuesta: unanswered,
      promedio_mensajes_por_conversacion: talks ? Math.round(((received + sent) / talks) * 10) / 10 : 0,
    },
    tiempos_respuesta: {
      humano: waits.length
        ? {
            mediana_formateada: inWords(median(waits)),
            promedio_formateado: inWords(mean(waits)),
            total_muestras: waits.length,
          }
        : undefined,
      tendencia_diaria: byDay.flatMap(([fecha, days]) => trendOf(fecha, days)),
      por_agente: ranked(counted(answers.map(({ agente }) => nameOf(agente)))),
    },
    mensajes_por_tipo: kinds,
    actividad_por_hora: Array.from({ length: 24 }, (_, hour) => sum(day => day.por_hora[hour] ?? 0)),
    mensajes_por_dia: byDay.map(([fecha, days]) => ({
      fecha,
      recibidos: days.reduce((total, day) => total + day.recibidos, 0),
      enviados: days.reduce((total, day) => total + day.salientes.total, 0),
    })),
    conversaciones_por_estado: states,
    entregas: deliveriesOf(traffic, sent),
    tags: ranked(merged(day => day.tags)),
    incidentes: { con_incidente: withIncident, sin_incidente: talks - withIncident },
    periodo: { inicio: inReading(first), fin: inReading(last) },
  }
}

/**
 * Messages that were delivered or read are within `enviados` too, so only that stage and the
 * failures are taken from the total: of 100 outgoing with 95 sent and 2 failed, 3 are pending.
 * Each rate is a share of all outgoing messages, not of the stage before.
 */
function deliveriesOf(traffic: TrafficDay[], total_salientes: number) {
  const stage = (name: keyof TrafficDay['salientes']) =>
    traffic.reduce((total, { salientes }) => total + salientes[name], 0)
  const [enviados, entregados, leidos, fallidos] = [
    stage('enviados'),
    stage('entregados'),
    stage('leidos'),
    stage('fallidos'),
  ]
  return {
    total_salientes,
    enviados,
    entregados,
    leidos,
    fallidos,
    pendientes: total_salientes - enviados - fallidos,
    tasa_envio: share(enviados, total_salientes),
    tasa_entrega: share(entregados, total_salientes),
    tasa_lectura: share(leidos, total_salientes),
    tasa_fallo: share(fallidos, total_salientes),
  }
}

/** Of the conversations in which somebody wrote at that time. */
function presentStates(first: string, last: string) {
  // A message without a date gets an empty day, which sorts before any real one and so falls
  // outside the period.
  const written = inboxMessages.where(({ created_at }) => {
    const day = created_at ? localDay(created_at) : ''
    return day >= first && day <= last
  })
  // The set counts a conversation once, however many messages it had, and by the state it has now,
  // not the one it had in the period.
  const ids = new Set(written.map(({ conversacion_id }) => conversacion_id))
  return counted(inboxConversations.where(({ id }) => ids.has(id)).map(({ estado }) => estado))
}

function trendOf(fecha: string, days: TrafficDay[]): TrendDay[] {
  const waits = days.flatMap(({ respuestas }) => respuestas.map(({ segundos }) => segundos))
  // A day without answers is left out of the trend instead of appearing as 0. This also keeps
  // `mean` and `median` from getting an empty list.
  if (!waits.length) return []
  return [
    { fecha, promedio: Math.round(mean(waits)), mediana: Math.round(median(waits)), muestras: waits.length },
  ]
}

/**
 * Agents whose name isn't found share this one, so the ranking counts their answers together.
 */
const nameOf = (agent: number) => personName(agent) ?? 'Agente anterior'

const ranked = (counts: Record<string, number>): Ranked[] =>
  Object.entries(counts)
    .map(([valor, cantidad]) => ({ valor, cantidad }))
    .sort((one, other) => other.cantidad - one.cantidad)

/** In percent, with one decimal. */
const share = (part: number, whole: number) => (whole ? Math.round((part / whole) * 1000) / 10 : 0)

/**
 * Needs at least one value, as an empty list would give NaN; the callers check first.
 */
const mean = (values: number[]) => values.reduce((total, value) => total + value, 0) / values.length

function median(values: number[]): number {
  // Sorts a copy, so the caller's list keeps its order. With an even count the two middle values
  // are averaged: 10, 20, 40 and 90 give 30.
  const sorted = values.toSorted((a, b) => a - b)
  const middle = Math.floor(sorted.length / 2)
  return sorted.length % 2 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2
}

/** "45s", "3m 20s", "2h 5m" */
function inWords(seconds: number): string {
  // Rounded before it is split, so that 59.6 becomes "1m 0s" and never "60s". From an hour on the
  // seconds are dropped: 7530 gives 125 minutes, thus "2h 5m".
  const whole = Math.round(seconds)
  const minutes = Math.floor(whole / 60)
  if (minutes === 0) return `${whole}s`
  return minutes < 60 ? `${minutes}m ${whole % 60}s` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`
}

/**
 * Turns 2024-03-09 into 09-03-2024.
 */
const inReading = (day: string) => day.split('-').reverse().join('-')
