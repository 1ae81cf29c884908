import type { InboxMessage } from '@/messaging/model/officialInbox'
import { localDay, localTime } from '../../core/days'
import { collection } from '../../core/records'
import { inboxConversations, inboxMessages, inboxTags } from '../officialInbox/records'

/** One day of the channel in figures. */
export type TrafficDay = {
  fecha: string
  recibidos: number
  /** Of each kind, in both directions. */
  por_tipo: Record<string, number>
  /** Those of the company alone. Days archived long ago lack it. */
  salientes_por_tipo?: Record<string, number>
  /** In each hour of the day. */
  por_hora: number[]
  /** How far the company's messages came; each stage counts those that went beyond it too. */
  salientes: { total: number; enviados: number; entregados: number; leidos: number; fallidos: number }
  conversaciones: { total: number; nuevas: number; sin_respuesta: number; con_incidente: number }
  /** Conversations that ended, by their last state. */
  terminadas: Record<string, number>
  /** How long people waited for whom, in seconds. */
  respuestas: { agente: number; segundos: number }[]
  /** Conversations with each tag, by its name. */
  tags: Record<string, number>
}

/** The figures of older messages, which aren't kept one by one. */
export const archivedTraffic = collection<TrafficDay & { id: number }>('inbox_trafico')

export function trafficBetween(first: string, last: string): TrafficDay[] {
  const isAsked = ({ fecha }: { fecha: string }) => fecha >= first && fecha <= last
  return [...archivedTraffic.where(isAsked), ...keptTraffic(isAsked)]
}

/** Counts the messages that are still there. */
function keptTraffic(isAsked: (day: { fecha: string }) => boolean): TrafficDay[] {
  const days = grouped(inboxMessages.all(), ({ created_at }) => localDay(created_at))
  const answers = keptAnswers()
  return [...days]
    .filter(([fecha]) => isAsked({ fecha }))
    .map(([fecha, messages]) => countedDay(fecha, messages, answers))
}

type Answers = {
  /** By the day on which they were given. */
  of: ReadonlyMap<string, TrafficDay['respuestas']>
  /** The day of the last one, by conversation. */
  last: ReadonlyMap<number, string>
}

/** Who writes in the evening is answered the next morning: a conversation is read as a whole. */
function keptAnswers(): Answers {
  const threads = [...grouped(inboxMessages.all(), ({ conversacion_id }) => conversacion_id)]
  const given = threads.flatMap(([id, lines]) => (inboxConversations.find(id) ? answersIn(lines) : []))
  const last = threads.flatMap(([id, lines]) => {
    const answer = lines.findLast(isFromAgent)
    return answer ? [[id, localDay(answer.created_at)] as const] : []
  })
  return { of: grouped(given, ({ fecha }) => fecha), last: new Map(last) }
}

function countedDay(fecha: string, messages: Sent[], answers: Answers): TrafficDay {
  const sent = messages.filter(({ direccion }) => direccion === 'saliente')
  const talks = [...grouped(messages, ({ conversacion_id }) => conversacion_id)].flatMap(([id, lines]) => {
    const conversation = inboxConversations.find(id)
    return conversation ? [{ conversation, lines }] : []
  })
  const por_hora = Array<number>(24).fill(0)
  for (const { created_at } of messages) por_hora[Number(localTime(created_at).slice(11, 13))]! += 1
  return {
    fecha,
    recibidos: messages.length - sent.length,
    por_tipo: counted(messages.map(({ tipo }) => tipo)),
    salientes_por_tipo: counted(sent.map(({ tipo }) => tipo)),
    por_hora,
    salientes: {
      total: sent.length,
      enviados: sent.filter(({ enviado_at, fallido_at }) => enviado_at && !fallido_at).length,
      entregados: sent.filter(({ entregado_at }) => entregado_at).length,
      leidos: sent.filter(({ leido_at }) => leido_at).length,
      fallidos: sent.filter(({ fallido_at }) => fallido_at).length,
    },
    conversaciones: {
      total: talks.length,
      nuevas: talks.filter(({ conversation }) => localDay(conversation.created_at) === fecha).length,
      sin_respuesta: talks.filter(
        ({ conversation: { id }, lines }) =>
          lines.some(({ direccion }) => direccion === 'entrante') && (answers.last.get(id) ?? '') < fecha,
      ).length,
      con_incidente: talks.filter(({ conversation }) => conversation.qpl_incidente_id).length,
    },
    terminadas: {},
    respuestas: (answers.of.get(fecha) ?? []).map(({ agente, segundos }) => ({ agente, segundos })),
    tags: counted(
      talks.flatMap(({ conversation: { tags = [] } }) =>
        tags.flatMap(({ id }) => inboxTags.find(id)?.nombre ?? []),
      ),
    ),
  }
}

type Sent = InboxMessage & { created_at: string }

/** A campaign writes to many and answers nobody. */
const isOfCampaign = ({ metadata }: Sent) => metadata?.campana_envio_id !== undefined

const isFromAgent = (line: Sent) => line.direccion === 'saliente' && !isOfCampaign(line)

/** From the first message that waited to what a person wrote back. */
function answersIn(lines: Sent[]): (TrafficDay['respuestas'][number] & { fecha: string })[] {
  let waitsSince: string | undefined
  return lines.flatMap(line => {
    const { direccion, created_at, enviado_por } = line
    if (isOfCampaign(line)) return []
    if (direccion === 'entrante') {
      waitsSince ??= created_at
      return []
    }
    const since = waitsSince
    waitsSince = undefined
    if (!since || !enviado_por) return []
    const segundos = (Date.parse(created_at) - Date.parse(since)) / 1000
    return [{ agente: enviado_por, segundos, fecha: localDay(created_at) }]
  })
}

export function counted(names: string[]): Record<string, number> {
  const counts: Record<string, number> = {}
  for (const name of names) counts[name] = (counts[name] ?? 0) + 1
  return counts
}

export function addUp(parts: Record<string, number>[]): Record<string, number> {
  const total: Record<string, number> = {}
  for (const part of parts)
    for (const [name, count] of Object.entries(part)) total[name] = (total[name] ?? 0) + count
  return total
}

export function grouped<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}
