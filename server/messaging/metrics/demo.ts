/*
 * Fills the archive with 90 invented days of traffic that end yesterday, and lets coordinators see
 * the figures. Each day is worked out from its weekday and its place in the series, without random
 * numbers, so two starts on the same date give the same archive. Totals come first and are then
 * divided by weights, so that the parts add up to them exactly.
 */
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { archivedTraffic, type TrafficDay } from './traffic'

const DAYS = 90
/**
 * Ids of those who answer. The remainder of 7 is taken again by 4, so the first three come up for
 * two remainders each and the last only for 3.
 */
const AGENTS = [4, 95, 96, 3]
/** Of a day's messages, by the hour at which they come and go. */
const RHYTHM = [0, 0, 0, 0, 0, 0, 1, 3, 7, 11, 12, 10, 8, 5, 7, 9, 10, 8, 5, 3, 2, 1, 1, 0]
/**
 * These are weights, not percentages: they add up to 98, and `spread` divides by their sum.
 */
const KINDS = { text: 70, image: 9, audio: 8, document: 4, interactive: 3, location: 2, sticker: 1, video: 1 }
/**
 * Shares of the day's conversations, each taken by itself, so they needn't add up to 1.
 */
const TAGS = { visita_pendiente: 0.3, falta_papel: 0.22, cliente_nuevo: 0.12, reclamo: 0.06 }

export default function demo() {
  grant('Coordinador', ['ver metricas whatsapp'])
  // Goes from the oldest day (`ago` 90, place 0) to yesterday (`ago` 1, place 89). Today stays
  // out, because its figures are counted from the kept messages.
  for (let ago = DAYS; ago >= 1; ago--) archivedTraffic.create(dayOfTraffic(dayIn(-ago), DAYS - ago))
}

/** Quiet weekends, a slow growth, and the same figures at every start. */
function dayOfTraffic(fecha: string, place: number): TrafficDay {
  // Read as UTC on both sides, so the weekday doesn't shift with the server's time zone.
  const weekday = new Date(`${fecha}T00:00:00Z`).getUTCDay()
  const pace = weekday === 0 ? 0.15 : weekday === 6 ? 0.4 : 1
  // At place 10 this is 26 + 1.6 + 4 = 31.6: 32 conversations on a working day, 5 on a Sunday.
  const talks = Math.round((26 + place * 0.16 + ((place * 7) % 11)) * pace)
  const recibidos = Math.round(talks * (3.1 + ((place * 3) % 5) * 0.12))
  const total = Math.round(talks * (2.7 + ((place * 5) % 7) * 0.1))
  // Templates only go out, so the same number is set apart from all messages and from the outgoing
  // ones before the other kinds share the rest.
  const templates = Math.round(total * 0.14)
  const fallidos = place % 4 === 0 ? 2 : 0
  const enviados = total - fallidos
  const messages = recibidos + total
  const part = (share: number) => Math.round(talks * share)
  return {
    fecha,
    recibidos,
    por_tipo: { ...spread(messages - templates, KINDS), template: templates },
    salientes_por_tipo: { ...spread(total - templates, KINDS), template: templates },
    por_hora: Object.values(spread(messages, RHYTHM)),
    salientes: {
      total,
      enviados,
      entregados: Math.round(enviados * 0.97),
      leidos: Math.round(enviados * 0.84),
      fallidos,
    },
    conversaciones: {
      total: talks,
      nuevas: part(0.45),
      sin_respuesta: part(0.05),
      con_incidente: part(0.38),
    },
    terminadas: { resuelta: part(0.3), cerrada: part(0.12) },
    respuestas: Array.from({ length: part(0.9) }, (_, answer) => ({
      agente: AGENTS[((answer * answer + place) % 7) % AGENTS.length]!,
      segundos: 40 + ((answer * 197 + place * 31) % 23) ** 2 * 3,
    })),
    tags: Object.fromEntries(Object.entries(TAGS).map(([tag, share]) => [tag, part(share)])),
  }
}

/** Divides a number by weights; the heaviest part takes what rounding leaves. */
function spread(total: number, weights: Record<string, number> | number[]): Record<string, number> {
  // An array's entries have its indexes as names, and objects list such names in ascending order,
  // so the hours come back in their places.
  const entries = Object.entries(weights)
  const all = entries.reduce((sum, [, weight]) => sum + weight, 0)
  const parts = entries.map(([name, weight]) => [name, Math.floor((total * weight) / all)] as const)
  // Rounding down can only leave too little: 10 by the weights 2 and 1 gives 6 and 3, and the
  // missing 1 makes the first 7. Among equal weights the first one takes it.
  const heaviest = entries.toSorted(([, a], [, b]) => b - a)[0]![0]
  const rest = total - parts.reduce((sum, [, part]) => sum + part, 0)
  return Object.fromEntries(parts.map(([name, part]) => [name, name === heaviest ? part + rest : part]))
}
