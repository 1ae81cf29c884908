/*
 * Answers two read requests of the official WhatsApp inbox: a searchable, paged directory of
 * people to write to, and the connection state of the company's numbers. The directory is built
 * anew for each request: the conversations that the user may open are indexed by phone, CRM
 * contacts are matched against that index, and the conversations left over become rows of their
 * own. Both sources pass through row, so search, filter and sorting work on a single shape.
 */
import { fullName } from '@/lib/people'
import { phoneForms } from '@/lib/phones'
import type { DirectoryContact, NumbersState } from '@/messaging/model/officialInbox'
import { filtered, paginated } from '../../core/lists'
import { get } from '../../core/routes'
import { personName } from '../../core/staff'
import { companies, contacts } from '../../crm/records'
import { MAY } from '../permissions'
import { officialNumbers } from '../templates'
import { inboxConversations, isOpenTo } from './records'

const PER_PAGE = 30
/**
 * The last nine digits make a number equal with and without its country code: "+56 9 8123 4410"
 * and "981234410" both give "981234410".
 */
const digitsOf = (phone: string | null | undefined) => (phone ?? '').replace(/\D/g, '').slice(-9)

/** Everybody whom the company can write to: who wrote already, and the contacts of the CRM. */
function people(canSee: (conversation: { asignado_a: number | null }) => boolean): DirectoryContact[] {
  // Records without a channel count as WhatsApp. A conversation that this user may not open is
  // dropped here, so its CRM contact is listed as having no chat.
  const chats = inboxConversations.where(one => (one.canal ?? 'whatsapp') === 'whatsapp' && canSee(one))
  const known = new Map(chats.map(one => [digitsOf(one.telefono), one]))
  const ofCrm = contacts.all().flatMap(contact => {
    const telefono = contact.whatsapp || contact.telefono || null
    const chat = known.get(digitsOf(telefono))
    // A matched conversation leaves the index, or the same person would come up again among the
    // leftovers below.
    if (telefono) known.delete(digitsOf(telefono))
    return row({
      nombre_completo: fullName(contact),
      origen: 'crm',
      telefono,
      email: contact.email ?? null,
      empresa: companies.find(contact.crm_empresa_id ?? null)?.nombre_empresa ?? null,
      chat,
    })
  })
  const others = [...known.values()].map(chat =>
    row({
      nombre_completo: chat.nombre_contacto || chat.telefono || 'Usuario',
      origen: 'chat',
      telefono: chat.telefono ?? null,
      email: null,
      empresa: null,
      chat,
    }),
  )
  return [...ofCrm, ...others]
}

type Chat = ReturnType<typeof inboxConversations.all>[number]
type Person = Pick<DirectoryContact, 'nombre_completo' | 'origen' | 'telefono' | 'email' | 'empresa'> & {
  chat?: Chat
}

function row({ chat, ...person }: Person): DirectoryContact {
  return {
    ...person,
    tiene_chat: chat !== undefined,
    conversacion_id: chat?.id ?? null,
    estado_conversacion: chat?.estado ?? null,
    asignado_a: personName(chat?.asignado_a),
  }
}

export default [
  get('whatsapp.chat-oficial.directorio', { permission: MAY.readInbox }, ({ user, query }) => {
    const rows = filtered(
      people(one => isOpenTo(user, one)),
      {
        search: ['nombre_completo', one => phoneForms(one.telefono), 'email', 'empresa'],
        filters: [
          {
            // No conversation is stored as 'sin_chat': it asks for rows without one, while other
            // values are compared with the conversation's own state.
            estado: (one, estado) =>
              estado === 'sin_chat' ? !one.tiene_chat : one.estado_conversacion === estado,
          },
        ],
        sort: 'nombre_completo',
      },
      { ...query, search: query.buscar },
    )
    const { data, meta } = paginated(rows, { size: PER_PAGE })
    return { contactos: data, total: meta.total, current_page: meta.current_page, last_page: meta.last_page }
  }),

  get('whatsapp.chat-oficial.estado-conexion', { permission: MAY.readInbox }, (): NumbersState => {
    const numeros = officialNumbers
      .all()
      .map(({ id, alias, numero_telefono, conectado, es_predeterminado }) => ({
        id,
        nombre: alias || numero_telefono,
        conectado: conectado !== false,
        es_predeterminado,
      }))
    const conectados = numeros.filter(({ conectado }) => conectado).length
    // Without any numbers 0 would equal 0, hence the test for more than zero. One connected number
    // out of two gives false, with a summary of 1 of 2.
    return {
      conectado: conectados > 0 && conectados === numeros.length,
      mensaje: numeros.length === 0 ? 'No configurado' : null,
      resumen: { conectados, total: numeros.length },
      numeros,
    }
  }),
]
