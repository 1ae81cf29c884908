/*
 * Fills the chat's records with sample conversations: direct, group, announcements, closed, with a
 * support customer and about a field ticket. Each goes through talk, which stores the messages
 * first and then the chat, because the participants' read marks are ids of those messages. Times
 * count back from the server's clock, so the conversations look recent whenever the data is made.
 * Chat ids are set by hand and must stay distinct, as participants' ids are derived from them.
 */
import type { ReceiptKey } from '@/messaging/model/chatPeople'
import { now } from '../../core/clock'
import type { New } from '../../core/records'
import { roles, users } from '../../core/staff'
import { storePrivateBytes } from '../../core/storage'
import { fieldTickets } from '../../fieldservice/records'
import { smallPdf, TERMINAL } from '../officialInbox/demoFiles'
import { chats, messages, portalSettings, type StoredChat, type StoredMessage } from './records'

const RODRIGO = 'interno_2'
const CAMILA = 'interno_3'
const FELIPE = 'interno_4'
const MATIAS = 'interno_5'
const JAVIERA = 'interno_6'
const PAULA = 'portal_4'
const MACARENA = 'portal_fs_1'
/** Of the support desk, asked by Paula and answered by Felipe. */
const PAULAS_TICKET = 60

/**
 * The minutes count back from now, so a larger number is an older message. Lines go from oldest to
 * newest, since the first dates the chat and the last ones decide what is unread.
 */
type Line = [minutes: number, author: ReceiptKey, text: string, more?: Partial<StoredMessage>]

const minutesAgo = (minutes: number) => new Date(now() - minutes * 60_000).toISOString()

/** With `unread` each participant's count of the last messages that he hasn't seen. */
function talk(
  values: Partial<New<StoredChat>> & Pick<StoredChat, 'id' | 'tipo'>,
  unread: { [person in ReceiptKey]?: number },
  lines: Line[],
) {
  // Messages are created in the order of the lines, and ids keeps that order for the read marks
  // below. Since `more` is spread after the text it can override it, but never created_at.
  const ids = lines.map(([minutes, autor, contenido, more]) => {
    const created_at = minutesAgo(minutes)
    const draft = { conversacion_id: values.id, autor, contenido, ...more, created_at }
    return messages.create(draft as New<StoredMessage>).id
  })
  // The keys of `unread` are also the list of participants: whoever is missing there isn't in the
  // chat, even if he wrote a line.
  const people = Object.entries(unread) as [ReceiptKey, number][]
  // Needs at least one line, as the chat is dated a minute before the first. A count of 0 puts
  // leido_hasta at the last message, at(-1). In chat 2, with six messages, Camila's 2 gives
  // at(-3), the fourth, which leaves the last two unread. A count that covers all messages finds
  // no id and falls back to 0. Participants of chat 2 get the ids 200, 201 and 202.
  chats.create({
    ...values,
    created_at: minutesAgo(lines[0]![0] + 1),
    participantes: people.map(([persona, count], index) => ({
      id: values.id * 100 + index,
      persona,
      leido_hasta: ids.at(-1 - count) ?? 0,
      recibido_hasta: ids.at(-1)!,
    })),
  } as New<StoredChat>)
}

/**
 * Made to be spread into the last part of a Line. Each call stores its bytes anew and gives a list
 * of one file, so the fixed id 1 is unique within its message.
 */
const file = (bytes: string, ending: string, nombre: string) => ({
  archivos: [{ id: 1, ruta: storePrivateBytes(bytes, 'chat', ending), nombre, bytes: bytes.length }],
})

const SMALL_TALK = [
  'Buenos días, tomo el turno.',
  'El Roble pregunta por la batería.',
  'Ya lo llamé, queda para mañana.',
  'Hay tres visitas sin técnico en Maipú.',
  'Tomo la de las once.',
  'Visión Sur confirmó la hora.',
  'Falta papel en la bodega.',
  'Lo pido hoy mismo.',
]

function helpDesk() {
  const people = [CAMILA, FELIPE, JAVIERA] as const
  // Long enough to need scrolling back. The number in front tells the repeated phrases apart: the
  // last line, index 129, is "130. El Roble pregunta por la batería.", by Camila, 775 minutes ago.
  const lines = Array.from({ length: 130 }, (_, index): Line => {
    const text = SMALL_TALK[index % SMALL_TALK.length]!
    return [4000 - index * 25, people[index % 3]!, `${index + 1}. ${text}`]
  })
  talk(
    {
      id: 3,
      tipo: 'grupal',
      titulo: 'Mesa de Ayuda',
      descripcion: 'Turnos, visitas y lo que no puede esperar',
      creado_por: CAMILA,
    },
    { [CAMILA]: 0, [FELIPE]: 0, [JAVIERA]: 0 },
    lines,
  )
}

export default function demo() {
  roles.create({ name: 'Administrador', permissions: ['ver chat interno'] })
  // Follows the creation of the role that it names. User 2 is the one behind RODRIGO, who writes
  // the announcement in chat 4.
  users.update(2, { roles: ['Admin', 'Administrador'] })
  portalSettings.create({ roles_visibles: ['Agente', 'Coordinador'], chat_habilitado: true })

  // Felipe's 1 leaves his read mark on his own line, so Camila's answer is the unread one.
  talk({ id: 1, tipo: 'directa', creado_por: FELIPE }, { [CAMILA]: 0, [FELIPE]: 1 }, [
    [95, FELIPE, 'San Camilo pregunta por la visita.'],
    [9, CAMILA, 'Matías llega en diez minutos, avísale a la clienta por favor.'],
  ])
  talk(
    { id: 2, tipo: 'grupal', titulo: 'Terreno Santiago', creado_por: CAMILA },
    { [CAMILA]: 2, [FELIPE]: 2, [MATIAS]: 0 },
    [
      [
        300,
        CAMILA,
        'Así quedó el terminal de Los Boldos:',
        { tipo_mensaje: 'imagen', ...file(TERMINAL, '.svg', 'terminal.svg') },
      ],
      [
        290,
        MATIAS,
        '',
        {
          tipo_mensaje: 'archivo',
          ...file(smallPdf('Comprobante de retiro: 2 terminales'), '.pdf', 'comprobante.pdf'),
        },
      ],
      [
        280,
        MATIAS,
        'Farmacia Los Boldos',
        {
          tipo_mensaje: 'ubicacion',
          metadata: { latitud: -33.4547, longitud: -70.5957, direccion: 'Irarrázaval 3470, Ñuñoa' },
        },
      ],
      [
        200,
        CAMILA,
        '¿Quién cubre el sábado?',
        {
          fijado_at: minutesAgo(199),
          encuesta: {
            pregunta: '¿Quién cubre el sábado?',
            opciones: [
              { id: 1, texto: 'Matías' },
              { id: 2, texto: 'Felipe' },
            ],
            opcion_multiple: false,
            anonima: false,
            cerrada_at: null,
            votos: [{ opcion_id: 1, persona: FELIPE }],
          },
        },
      ],
      [33, MATIAS, 'Irarrázaval está cortada a la altura de Manuel Montt.'],
      [31, MATIAS, 'Entro por Campos de Deportes, diez minutos más.'],
    ],
  )
  helpDesk()

  // Taken from the user records at this moment, so the announcements reach each active user
  // without a list kept here.
  const everybody = users.where({ estado_usuario: 'Activo' }).map(({ id }): ReceiptKey => `interno_${id}`)
  talk(
    {
      id: 4,
      tipo: 'grupal',
      titulo: 'Avisos Andes',
      descripcion: 'Noticias de la empresa',
      es_canal_anuncios: true,
      creado_por: RODRIGO,
    },
    Object.fromEntries(everybody.map(person => [person, 0])),
    [
      [
        2900,
        RODRIGO,
        'El viernes la oficina cierra a las 16:00.',
        { reacciones: [{ persona: CAMILA, emoji: '🎉' }] },
      ],
    ],
  )
  talk(
    { id: 5, tipo: 'grupal', titulo: 'Mudanza bodega', estado: 'cerrada', creado_por: CAMILA },
    { [CAMILA]: 0, [FELIPE]: 0 },
    [
      [20_000, CAMILA, 'El camión llega el lunes a las nueve.'],
      [18_000, FELIPE, 'Listo, quedó todo en la bodega nueva.'],
    ],
  )
  // The middle line is an internal note between two messages that the customer may read, so the
  // chat shows both kinds side by side.
  talk(
    { id: 6, tipo: 'directa', soporte_ticket_id: PAULAS_TICKET, creado_por: PAULA },
    { [PAULA]: 0, [FELIPE]: 0 },
    [
      [700, PAULA, 'Hola, ¿a qué hora pasan por el terminal?'],
      [690, FELIPE, 'Revisar si sigue en garantía.', { es_nota_interna: true }],
      [680, FELIPE, 'Buenas tardes, Paula. Mañana antes de las doce.'],
    ],
  )
  // Chat 7 takes its title and link from an existing ticket. Without one the function ends here,
  // so anything added below would be skipped along with it.
  const ticket = fieldTickets.first({ punto_servicio_id: 3 })
  if (!ticket) return
  talk(
    {
      id: 7,
      tipo: 'ticket',
      titulo: `${ticket.numero_ticket} · ${ticket.titulo}`,
      fs_ticket_id: ticket.id,
      punto_servicio_id: 3,
    },
    { [CAMILA]: 0, [MACARENA]: 0 },
    [
      [500, MACARENA, 'La caja dos sigue sin conexión.'],
      [480, CAMILA, 'El técnico va en camino, Macarena.'],
    ],
  )
}
