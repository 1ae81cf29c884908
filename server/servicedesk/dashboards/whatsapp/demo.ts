/*
 * Fills the records behind the WhatsApp dashboard with made-up contacts and flow runs, one set for
 * each day of archived traffic. It only reads the traffic, the incidents and the flows, so these
 * must be there before it runs. A day's sent messages are split among its contacts without loss,
 * which keeps both sources of the dashboard in step. Chance comes from generators seeded with the
 * day, so adding or moving a draw changes the numbers after it.
 */
import { dayIn, localDay } from '../../../core/days'
import { flows } from '../../../messaging/flowBuilder/records'
import { archivedTraffic, grouped, type TrafficDay } from '../../../messaging/metrics/traffic'
import { incidents } from '../../incidents/records'
import { archivedContacts, type Contact } from './contacts'
import { flowRuns } from './flowRuns'

const AGENTS = [4, 95, 96, 3]
const PHONES = 600
/** Of ten runs, the share of each flow and how many reach its end. */
const RUNS = [
  [4.5, 0.78],
  [3, 0.66],
  [1.7, 0.44],
  [0.8, 0.31],
] as const

/** Whom the archived messages went to, and how the flows ran on those days. */
export default function demo() {
  const created = grouped(incidents.all(), ({ created_at }) => localDay(created_at))
  // Takes no more flows than RUNS has rows, which is why RUNS[place] below can't be missing.
  const used = flows.all().slice(0, RUNS.length)
  for (const day of archivedTraffic.all()) {
    const about = created.get(day.fecha)?.map(({ id }) => id) ?? []
    archivedContacts.create({ fecha: day.fecha, contactos: contactsOn(day, about) })
    for (const [place, { id }] of used.entries()) flowRuns.create(runsOn(day.fecha, id, RUNS[place]!))
  }
}

function contactsOn({ fecha, recibidos, salientes }: TrafficDay, about: number[]): Contact[] {
  const next = seeded(`whatsapp ${fecha}`)
  const count = Math.ceil(salientes.total / 3)
  // The remainder goes to the first places: 10 messages among 4 contacts make 3, 3, 2 and 2.
  const shareOf = (total: number, among: number, place: number) =>
    Math.floor(total / among) + (place < total % among ? 1 : 0)
  const contacts = Array.from({ length: count }, (_, place): Contact => {
    const phone = Math.floor(next() * PHONES)
    // One number decides the whole course, so whoever answers has also read, and whoever has read
    // was reached: 0.5 means delivered and read, but no answer.
    const luck = next()
    // Squaring favours short waits: a draw of 0.5 gives 3560 seconds, about a quarter of the
    // longest.
    const wait = 60 + Math.floor(next() ** 2 * 14_000)
    return {
      telefono: String(56_940_000_000 + phone * 7919),
      agente: AGENTS[phone % AGENTS.length]!,
      enviados: shareOf(salientes.total, count, place),
      por_flujo: luck > 0.1 ? 1 : 0,
      recibidos: 0,
      entregado: luck < 0.94,
      leido: luck < 0.72,
      espera: luck < 0.41 ? wait : null,
      // Two of three incidents are spoken of here.
      incidente: place % 3 === 2 ? null : (about[place - Math.floor(place / 3)] ?? null),
    }
  })
  const answering = contacts.filter(({ espera }) => espera !== null)
  for (const [place, contact] of answering.entries())
    contact.recibidos = shareOf(recibidos, answering.length, place)
  return contacts
}

function runsOn(fecha: string, flujo_id: number, [weight, ends]: (typeof RUNS)[number]) {
  const next = seeded(`flujo ${flujo_id} ${fecha}`)
  const total = Math.round(4 * weight * (0.5 + next()))
  const completadas = Math.min(total, Math.round(total * ends * (0.85 + next() * 0.3)))
  const errores = Math.round((total - completadas) * next() * 0.3)
  // The four endings add up to the total: of 18 runs with 14 completed and 1 in error, 3 are left
  // to be active or expired.
  const left = total - completadas - errores
  // People have a day to answer a flow.
  const activas = fecha === dayIn(-1) ? Math.ceil(left / 2) : 0
  return {
    flujo_id,
    fecha,
    total,
    completadas,
    activas,
    expiradas: left - activas,
    errores,
    formularios: Math.round(completadas * 0.3),
  }
}

/** Between 0 and 1, the same numbers for the same text: every start tells the same story. */
function seeded(text: string): () => number {
  let state = 2_166_136_261
  for (const letter of text) state = Math.imul(state ^ letter.charCodeAt(0), 16_777_619)
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    // The shift by 0 makes the 32 bits unsigned, so the quotient is at least 0 and stays below 1.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296
  }
}
