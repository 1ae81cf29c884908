/*
 * Serves the inbox page and its data: the live and closed lists, the messages of one conversation,
 * the unread total and the request that marks a conversation as read. It also decides who may
 * listen to the broadcast channels. Both lists run through listed, which narrows to what the user
 * may open, then searches, filters, sorts and pages. Requests about a single conversation go
 * through askedConversation, which throws if the user may not see it. The texts that the search
 * needs stay in a module-wide variable between requests.
 */
import { phoneForms } from '@/lib/phones'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { channel } from '../../core/channels'
import type { Fields } from '../../core/fields'
import { filtered, type ListOptions, paginated } from '../../core/lists'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { integer, required, validate } from '../../core/validation'
import { flows } from '../flowBuilder/records'
import { isOwnOrFree } from '../ownChats'
import { MAY } from '../permissions'
import { moduleIsOn } from './assignment/assignmentRules'
import {
  askedConversation,
  changeConversation,
  inboxConversations,
  inboxMessages,
  isOpenTo,
  type StoredConversation,
  shownConversation,
} from './records'
import { shownButtons } from './settings'

const PER_PAGE = 30
const MESSAGES = 50

/** `?mis_chats=1` and its like: on or absent. */
const when = (test: (conversation: StoredConversation) => boolean) => (row: StoredConversation) => test(row)

/** A number as people copy it, "(56) 9-4412-0975", is looked for by its digits. */
const phoneInDigits = (words: unknown) => {
  // Only text that looks like a phone from start to end is reduced: "(56) 9-4412-0975" becomes
  // "56944120975". At least seven more characters must follow the 56 or the 9, so "98 1234" stays
  // as typed, and so do names.
  const text = String(words ?? '')
  return /^\s*\(?\+?(56|9)[\d\s().-]{7,}$/.test(text) ? text.replace(/\D/g, '') : text
}

type Texts = { all: readonly InboxMessage[]; of: Map<number, string[]> }
let texts: Texts | undefined

/** A search looks into every message: they are sorted by conversation once, not for each. */
function textsOf(id: number): string[] {
  const all = inboxMessages.all()
  // The index is reused while the collection hands back the very same array, and rebuilt when
  // another one comes. It therefore depends on a change of messages yielding a new array: one
  // altered in place would leave old texts in the search.
  if (texts?.all !== all) {
    const of = new Map<number, string[]>()
    for (const { conversacion_id, contenido } of all) {
      const known = of.get(conversacion_id)
      if (known) known.push(contenido ?? '')
      else of.set(conversacion_id, [contenido ?? ''])
    }
    texts = { all, of }
  }
  return texts.of.get(id) ?? []
}

function listed(user: StaffUser, query: Fields, closed: boolean) {
  // Visibility is applied first, so that totals and page counts leave out what the user may not
  // open. The second step keeps rows whose being closed equals what was asked for. In the history
  // that is true from the start, so asking there for estado "abierta" finds nothing.
  const rows = inboxConversations
    .where(one => isOpenTo(user, one))
    // Who asks for closed ones gets them in the live list too.
    .filter(one => (one.estado === 'cerrada') === (closed || query.estado === 'cerrada'))
  const options: ListOptions<StoredConversation> = {
    search: ['nombre_contacto', 'username', one => phoneForms(one.telefono), one => textsOf(one.id)],
    filters: [
      'estado',
      {
        canal: (one, canal) => isListedUnder(canal, one),
        mis_chats: when(one => one.asignado_a === user.id),
        con_incidente: when(one => Boolean(one.qpl_incidente_id)),
        no_leidos: when(one => one.no_leidos > 0),
        sin_respuesta: when(one => one.ultimo_mensaje_entrante === true),
        // The query brings the id as text, hence Number. Assignees are compared as text instead,
        // with sin_asignar for nobody: "4,sin_asignar" finds the conversations of agent 4 and the
        // free ones.
        tag_id: (one, id) => one.tags?.some(tag => tag.id === Number(id)) ?? false,
        // Several come with commas.
        agentes_ids: (one, ids) => ids.split(',').includes(String(one.asignado_a ?? 'sin_asignar')),
      },
    ],
    sort: '-ultimo_mensaje_at',
  }
  const found = filtered(rows, options, { ...query, search: phoneInDigits(query.buscar) })
  // Paging comes before shownConversation, so its lookups of agent, incident, contact and tags run
  // for thirty rows at most.
  const { data, meta } = paginated(found, { size: PER_PAGE })
  const { total, current_page, last_page } = meta
  return { data: data.map(shownConversation), total, current_page, last_page }
}

/** WhatsApp is where agents live: its list holds the other channels too. */
const isListedUnder = (canal: unknown, one: StoredConversation) =>
  !canal || canal === 'whatsapp' || one.canal === canal

/**
 * Counts conversations with something unread, not messages, by the same rules of visibility and
 * channel as the list.
 */
const unreadFor = (user: StaffUser, canal: unknown) =>
  inboxConversations.count(one => one.no_leidos > 0 && isOpenTo(user, one) && isListedUnder(canal, one))

export default [
  channel(
    'whatsapp-oficial.{empresa}',
    ({ user, params }) =>
      user.id_empresa_pertenece === Number(params.empresa) && permissionsOf(user).includes(MAY.readInbox),
  ),
  channel('whatsapp-oficial.user.{user}', ({ user, params }) => user.id === Number(params.user)),
  channel(
    'social-inbox.{empresa}',
    ({ user, params }) =>
      user.id_empresa_pertenece === Number(params.empresa) && permissionsOf(user).includes(MAY.readInbox),
  ),

  get('whatsapp.chat-oficial.index', { permission: MAY.readInbox }, ({ user }) => {
    const held = permissionsOf(user)
    return page('messaging/officialInbox/OfficialInbox', {
      veTodos: held.includes(MAY.readWholeInbox),
      puedeGestionarTags: held.includes(MAY.writeTags),
      puedeConfigurarWhatsapp: held.includes(MAY.configure),
      botonesVisiblesConfig: shownButtons(),
      flujos: flows.where({ activo: true }).map(({ id, nombre }) => ({ id, nombre })),
      moduleConfig: { crm_enabled: moduleIsOn('crm'), qpl_enabled: moduleIsOn('qpl') },
    })
  }),

  get('whatsapp.chat-oficial.conversaciones', { permission: MAY.readInbox }, ({ user, query }) => ({
    conversaciones: listed(user, query, false),
    total_no_leidos: unreadFor(user, query.canal),
  })),
  get('whatsapp.chat-oficial.historial', { permission: MAY.readInbox }, ({ user, query }) => ({
    conversaciones: listed(user, query, true),
  })),

  get('whatsapp.chat-oficial.mensajes', { permission: MAY.readInbox }, ({ user, query }) => {
    const conversation = askedConversation(user, query.conversacion_id)
    // A missing, zero or non-numeric before_id becomes infinity, which lets every message of the
    // conversation through.
    const before = Number(query.before_id) || Number.POSITIVE_INFINITY
    const all = inboxMessages.where(
      ({ conversacion_id, id }) => conversacion_id === conversation.id && id < before,
    )
    // Of 120 messages the first request gets the last 50 and learns that there are more. Asking
    // before the oldest of those leaves 70, then 20, where hay_mas_antiguos turns false.
    return {
      conversacion: shownConversation(conversation),
      mensajes: all.slice(-MESSAGES),
      hay_mas_antiguos: all.length > MESSAGES,
    }
  }),

  post('whatsapp.chat-oficial.marcar-leido', { permission: MAY.readInbox }, ({ user }) => {
    const { conversacion_id } = validate({ conversacion_id: [required, integer] })
    const conversation = askedConversation(user, conversacion_id)
    // Somebody who may read the whole inbox but doesn't hold this conversation leaves its count as
    // it is for the agent, and still gets success. The test for zero spares a broadcast when
    // nothing would change.
    if (conversation.no_leidos > 0 && isOwnOrFree(user, conversation))
      changeConversation(conversation.id, { no_leidos: 0 }, '.mensajes.leidos')
    return { success: true }
  }),
]
