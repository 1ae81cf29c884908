import { channel } from '../../core/channels'
import { filtered, paginated } from '../../core/lists'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { integer, required, validate } from '../../core/validation'
import {
  askedConversation,
  changeConversation,
  inboxConversations,
  inboxMessages,
  isOpenTo,
  PERMISSION,
  SEES_ALL,
  type StoredConversation,
  shownConversation,
} from './records'

const PER_PAGE = 30
const MESSAGES = 50

/** `?mis_chats=1` and its like: on or absent. */
const when = (test: (conversation: StoredConversation) => boolean) => (row: StoredConversation) => test(row)

function listed(user: StaffUser, closed: boolean) {
  const rows = inboxConversations
    .where(one => isOpenTo(user, one))
    .filter(one => (one.estado === 'cerrada') === closed)
  const found = filtered(rows, {
    search: [
      'nombre_contacto',
      'telefono',
      'username',
      one => inboxMessages.where({ conversacion_id: one.id }).map(({ contenido }) => contenido),
    ],
    filters: [
      'estado',
      {
        // WhatsApp is where agents live: its list holds the other channels too.
        canal: (one, canal) => canal === 'whatsapp' || one.canal === canal,
        mis_chats: when(one => one.asignado_a === user.id),
        con_incidente: when(one => Boolean(one.qpl_incidente_id)),
        no_leidos: when(one => one.no_leidos > 0),
        sin_respuesta: when(one => one.ultimo_mensaje_entrante === true),
        tag_id: (one, id) => one.tags?.some(tag => tag.id === Number(id)) ?? false,
        agentes_ids: (one, id) =>
          id === 'sin_asignar' ? one.asignado_a === null : one.asignado_a === Number(id),
      },
    ],
    sort: '-ultimo_mensaje_at',
  })
  const { data, meta } = paginated(found, { size: PER_PAGE })
  const { total, current_page, last_page } = meta
  return { data: data.map(shownConversation), total, current_page, last_page }
}

const unreadFor = (user: StaffUser) =>
  inboxConversations.count(one => one.no_leidos > 0 && isOpenTo(user, one))

export default [
  channel(
    'whatsapp-oficial.{empresa}',
    ({ user, params }) =>
      user.id_empresa_pertenece === Number(params.empresa) && permissionsOf(user).includes(PERMISSION),
  ),
  channel('whatsapp-oficial.user.{user}', ({ user, params }) => user.id === Number(params.user)),
  channel(
    'social-inbox.{empresa}',
    ({ user, params }) =>
      user.id_empresa_pertenece === Number(params.empresa) && permissionsOf(user).includes(PERMISSION),
  ),

  get('whatsapp.chat-oficial.index', { permission: PERMISSION }, ({ user }) => {
    const held = permissionsOf(user)
    return page('messaging/officialInbox/OfficialInbox', {
      veTodos: held.includes(SEES_ALL),
      puedeGestionarTags: held.includes('gestionar tags whatsapp'),
      puedeConfigurarWhatsapp: held.includes('configurar whatsapp'),
    })
  }),

  get('whatsapp.chat-oficial.conversaciones', { permission: PERMISSION }, ({ user }) => ({
    conversaciones: listed(user, false),
    total_no_leidos: unreadFor(user),
  })),
  get('whatsapp.chat-oficial.historial', { permission: PERMISSION }, ({ user }) => ({
    conversaciones: listed(user, true),
  })),

  get('whatsapp.chat-oficial.mensajes', { permission: PERMISSION }, ({ user, query }) => {
    const conversation = askedConversation(user, query.conversacion_id)
    const before = Number(query.before_id) || Number.POSITIVE_INFINITY
    const all = inboxMessages.where(
      ({ conversacion_id, id }) => conversacion_id === conversation.id && id < before,
    )
    return {
      conversacion: shownConversation(conversation),
      mensajes: all.slice(-MESSAGES),
      hay_mas_antiguos: all.length > MESSAGES,
    }
  }),

  post('whatsapp.chat-oficial.marcar-leido', { permission: PERMISSION }, ({ user }) => {
    const { conversacion_id } = validate({ conversacion_id: [required, integer] })
    const { id, no_leidos } = askedConversation(user, conversacion_id)
    if (no_leidos > 0) changeConversation(id, { no_leidos: 0 }, '.mensajes.leidos')
    return { success: true }
  }),
]
