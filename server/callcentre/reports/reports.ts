/*
 * Works out the figures of the call centre for a span of days and answers them as one object. The
 * route settles the two dates, daysBetween turns them into a list of days, and report reads the
 * calls and messages that fall on them. The same list lays out the daily tables, so a day without
 * calls still has its row of zeros. The tables by day, hour, queue and agent rest on grouped.
 */
import { callLength } from '@/callcentre/model/figures'
import type { CentralAnalytics } from '@/callcentre/model/reports'
import { formatPercent } from '@/lib/format'
import { dayIn, dayOf, localTime, today } from '../../core/days'
import { invalid } from '../../core/refusals'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { date, max, validate } from '../../core/validation'
import { answered } from '../centre/connection'
import { MAY } from '../permissions'
import { type Call, calls, smsMessages, voiceMessages } from '../records'

const permission = MAY.seeReports
const LONGEST = 366

export default [
  get('admin.central.analytics.index', { permission }, () => page('callcentre/reports/CentralReportsPage')),
  get(
    'admin.central.api.analytics',
    { permission },
    answered(({ query }) => {
      const rules = { fecha_inicio: [date, max(10)], fecha_fin: [date, max(10)] }
      const { fecha_inicio, fecha_fin } = validate(rules, { input: query })
      // Without an end the period runs until today; without a start it is the single day of its
      // end.
      const until = fecha_fin ?? today()
      return report(daysBetween(fecha_inicio ?? until, until))
    }),
  ),
]

function daysBetween(from: string, until: string): string[] {
  // Compares days as text, which only works when they are written year first, with leading zeros.
  // A start up to 366 days before the end passes.
  if (from > until || from < dayIn(-LONGEST, until))
    throw invalid({ fecha_inicio: 'El período debe tener entre un día y un año.' })
  const days = [from]
  // Both ends are included: 2024-02-28 to 2024-03-01 gives three days, and equal dates give one.
  while (days.at(-1)! < until) days.push(dayIn(1, days.at(-1)))
  return days
}

function report(days: string[]): CentralAnalytics {
  const within = new Set(days)
  const found = calls.where(({ calldate }) => within.has(dayOf(calldate)))
  const taken = found.filter(isAnswered)
  // Only answered calls count as talk, and a missing billsec counts as zero.
  const talk = sum(taken.map(({ billsec }) => billsec ?? 0))
  const byDay = grouped(found, ({ calldate }) => dayOf(calldate))
  // Takes the hour out of the local time and drops its leading zero, so 09 becomes 9 and matches
  // the keys that por_hora looks up. Midnight becomes the text 0, which isn't empty, so grouped
  // keeps it.
  const byHour = grouped(found, ({ calldate }) => String(Number(localTime(calldate).slice(11, 13))))
  // Calls without a queue are missing from this table but still count in the summary, so the rows
  // needn't add up to its total.
  const byQueue = grouped(found, ({ cola }) => cola)
  const byAgent = grouped(found, ({ agente_nombre }) => agente_nombre)
  const messages = messagesOf(days)
  const total = (field: 'sms_recibidos' | 'sms_enviados' | 'mensajes_de_voz') =>
    sum(messages.map(day => day[field]))
  // Without calls the summary is empty, which also avoids dividing by zero. With 8 calls, 6 of
  // them answered for 900 seconds in all, the level is 75 percent, the mean 150 seconds and the
  // time talked 15 min.
  return {
    resumen: found.length
      ? {
          llamadas: found.length,
          contestadas: taken.length,
          sin_contestar: found.length - taken.length,
          nivel_de_atención: formatPercent((taken.length / found.length) * 100, 0),
          duración_media: callLength(taken.length ? talk / taken.length : 0),
          tiempo_hablado: talkTime(talk),
        }
      : {},
    por_dia: days.map(dia => ({ dia, ...outcomesOf(byDay.get(dia)) })),
    por_hora: Array.from({ length: 24 }, (_, hora) => ({
      hora,
      llamadas: byHour.get(String(hora))?.length ?? 0,
    })),
    por_resultado: Object.fromEntries(
      ['ANSWERED', 'NO ANSWER', 'BUSY', 'FAILED'].map(outcome => [
        outcome,
        found.filter(({ disposition }) => disposition === outcome).length,
      ]),
    ),
    colas: [...byQueue]
      .map(([cola, rows]) => ({
        cola,
        llamadas: rows.length,
        ...outcomesOf(rows),
        duración_media: callLength(sum(rows.map(({ duration }) => duration ?? 0)) / rows.length),
      }))
      .sort((a, b) => b.llamadas - a.llamadas),
    agentes: [...byAgent]
      .map(([agente, rows]) => ({
        agente,
        llamadas: rows.length,
        contestadas: rows.filter(isAnswered).length,
        minutos: Math.round(sum(rows.map(({ billsec }) => billsec ?? 0)) / 60),
      }))
      .sort((a, b) => b.contestadas - a.contestadas),
    mensajes: messages,
    mensajes_resumen: {
      sms_recibidos: total('sms_recibidos'),
      sms_enviados: total('sms_enviados'),
      mensajes_de_voz: total('mensajes_de_voz'),
    },
  }
}

/**
 * Whatever isn't inbound counts as sent: 5 messages with 2 inbound give 2 received and 3 sent.
 */
function messagesOf(days: string[]) {
  const sms = grouped(smsMessages.all(), ({ createdAt }) => dayOf(createdAt))
  const voice = grouped(voiceMessages.all(), ({ origdate }) => dayOf(origdate))
  return days.map(dia => {
    const ofDay = sms.get(dia) ?? []
    const received = ofDay.filter(({ direction }) => direction === 'inbound').length
    return {
      dia,
      sms_recibidos: received,
      sms_enviados: ofDay.length - received,
      mensajes_de_voz: voice.get(dia)?.length ?? 0,
    }
  })
}

/** A day's sum, which nobody reads in minutes alone. */
function talkTime(seconds: number): string {
  // Rounds before choosing the form, so 3599 seconds is already 1 h 0 min, and 5400 is 1 h 30 min.
  const minutes = Math.round(seconds / 60)
  return minutes < 60 ? `${minutes} min` : `${Math.floor(minutes / 60)} h ${minutes % 60} min`
}

const isAnswered = ({ disposition }: Call) => disposition === 'ANSWERED'
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/**
 * The default covers a day that has no group in the map, which then gives two zeros.
 */
function outcomesOf(rows: Call[] = []) {
  const contestadas = rows.filter(isAnswered).length
  return { contestadas, sin_contestar: rows.length - contestadas }
}

/** Rows without a name belong to no group. */
function grouped<Row>(rows: readonly Row[], nameOf: (row: Row) => string | null): Map<string, Row[]> {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const name = nameOf(row)
    if (!name) continue
    const group = groups.get(name)
    if (group) group.push(row)
    else groups.set(name, [row])
  }
  return groups
}
