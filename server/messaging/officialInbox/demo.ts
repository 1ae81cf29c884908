/*
 * Fills the inbox with demo data: tags, 72 short conversations of every channel and state, one
 * long conversation with every kind of message, and two whose numbers behave specially. Everything
 * is derived from a running number instead of chance, so each run gives the same mix, with times
 * counted back from now. The short talks go through talk, which gives their lines times and
 * directions; the long one builds its own messages. Both end in file, which stores the
 * conversation and then its messages.
 */
import type { Channel, ConversationTag, InboxMessage } from '@/messaging/model/officialInbox'
import { now } from '../../core/clock'
import { grant } from '../../core/demo'
import type { New } from '../../core/records'
import { fold } from '../../core/text'
import { MAY } from '../permissions'
import { demoFiles } from './demoFiles'
import { ANSWERS, UNREACHABLE } from './messages'
import { inboxConversations, inboxMessages, inboxTags, type StoredConversation } from './records'

/**
 * These ids are written into asignado_a and enviado_por, so they have to match the staff that the
 * demo has.
 */
const COORDINATOR = 3
const AGENT = 4
const COLLEAGUES = [95, 96]

const MINUTE = 60_000
/**
 * Counted in minutes, like every "ago" here, and not in milliseconds.
 */
const DAY = 24 * 60
const minutesAgo = (minutes: number) => new Date(now() - minutes * MINUTE).toISOString()

/**
 * Both order and ids matter: the long conversation takes the first and third by position, while
 * add picks by id.
 */
const TAGS: ConversationTag[] = [
  { id: 1, nombre: 'visita_pendiente', color: '#2563EB', descripcion: 'Espera a un técnico' },
  { id: 2, nombre: 'falta_papel', color: '#D97706', descripcion: null },
  { id: 3, nombre: 'reclamo', color: '#DC2626', descripcion: 'Lo ve la coordinación' },
  { id: 4, nombre: 'cliente_nuevo', color: '#059669', descripcion: null },
]

const TRADES = [
  'Almacén',
  'Botillería',
  'Ferretería',
  'Peluquería',
  'Librería',
  'Verdulería',
  'Restaurante',
  'Panadería',
]
const PLACES = [
  'Don Lucho',
  'La Esquina',
  'El Parrón',
  'Santa Rosa',
  'Los Aromos',
  'Doña Inés',
  'El Trébol',
  'La Portada',
]

/** Who writes (`<` the contact) and what; each takes a few minutes. */
const TALKS: [from: '<' | '>', text: string][][] = [
  [
    ['<', 'Hola, el terminal dice "sin conexión" desde anoche.'],
    ['>', 'Buenos días. ¿Probaste apagarlo y prenderlo de nuevo?'],
    ['<', 'Sí, dos veces.'],
    ['>', 'Te agendo una visita para mañana en la mañana.'],
  ],
  [['<', 'Buenas, ¿me pueden mandar rollos de papel? Nos queda uno.']],
  [
    ['<', '¿Cuándo viene el técnico a cambiar el equipo?'],
    ['>', 'Hoy entre las 15:00 y las 17:00.'],
    ['<', 'Perfecto, gracias.'],
  ],
  [
    ['<', 'Me cobraron dos veces el mismo mes.'],
    ['>', 'Lo reviso con facturación y te cuento.'],
  ],
  [
    ['>', 'Tu terminal nuevo ya está configurado. ¿Pudiste hacer una venta de prueba?'],
    ['<', 'Sí, funciona súper bien 👏'],
  ],
  [
    ['<', 'Abrimos un segundo local, ¿cómo pido otro equipo?'],
    ['>', 'Qué buena noticia. ¿Me das la dirección?'],
    ['<', 'Av. Matta 1180, Santiago.'],
  ],
]

export default function demo() {
  grant('Agente', ['ver chat whatsapp oficial'])
  grant('Coordinador', [MAY.readWholeInbox, 'gestionar tags whatsapp'])
  for (const tag of TAGS) inboxTags.create(tag)
  for (let place = 0; place < 72; place++) add(place)
  addLongOne()
  talk(
    { id: 6, telefono: ANSWERS, nombre_contacto: 'Joaquín Reyes · Taller Bicimanía', asignado_a: AGENT },
    TALKS[2]!,
    95,
  )
  // Calls to this number turn "busy" at once.
  talk(
    { id: 7, telefono: UNREACHABLE, nombre_contacto: 'Número fuera de servicio', asignado_a: AGENT },
    TALKS[1]!,
    130,
  )
}

/** Ids 101 and on: over the last days, with every channel and state. Nothing waits for the demo agent in them. */
function add(place: number) {
  // Of every six places four are WhatsApp, one is Messenger and one Instagram, which makes 48, 12
  // and 12 among the 72.
  const canal: Channel = place % 6 === 4 ? 'messenger' : place % 6 === 5 ? 'instagram' : 'whatsapp'
  const trade = TRADES[place % TRADES.length]!
  // The step of 3 shares no factor with the 8 places, so eight neighbours get eight different
  // owners, and the quotient shifts the pairs in each further block. Place 0 is "Almacén Don
  // Lucho" and place 8 "Almacén La Esquina"; from place 64 on the names repeat.
  const owner = PLACES[(place * 3 + Math.floor(place / 8)) % PLACES.length]!
  const name = `${trade} ${owner}`
  // Cycles of 5 for the state, 7 for the agent and 6 for channel and talk have no common factor,
  // so the combinations do not repeat within 72 places.
  const estado = (['abierta', 'abierta', 'en_proceso', 'resuelta', 'cerrada'] as const)[place % 5]!
  const asignado_a = [AGENT, null, COLLEAGUES[0]!, AGENT, COLLEAGUES[1]!, COORDINATOR, null][place % 7]!
  const lines = TALKS[place % TALKS.length]!
  // One unread message needs a talk that ends with the contact, an open state and an agent other
  // than the demo's own. Place 5 qualifies: its talk ends with the address, it is "abierta" and
  // the coordinator holds it.
  const isWaiting =
    lines.at(-1)![0] === '<' && asignado_a !== AGENT && asignado_a !== null && estado === 'abierta'
  // Spaces and whatever else is not a plain letter are dropped from the owner, so that the handle
  // has no gaps.
  const handle = `${fold(owner).replace(/[^a-z]/g, '')}.${fold(trade).slice(0, 4)}`
  // At most one tag fits each place: place 2 gets tag 4 because 2 + 4 is 6, and places 0 and 1 get
  // none. The phone numbers keep their eight digits up to the last place, as 50,000,000 + 71 ×
  // 611,953 is 93,448,663.
  talk(
    {
      id: 101 + place,
      canal,
      estado,
      asignado_a,
      no_leidos: isWaiting ? 1 : 0,
      tags: TAGS.filter(({ id }) => (place + id) % 6 === 0),
      nombre_contacto: canal === 'instagram' ? null : name,
      ...(canal === 'whatsapp'
        ? { telefono: `569${String(50_000_000 + place * 611_953).slice(0, 8)}` }
        : { username: handle, profile_name: name, platform_user_id: `${canal}-${1000 + place}` }),
    },
    lines,
    // Windows of every age: open, about to shut, shut.
    70 + place * 47,
  )
}

/**
 * The id is required because the messages refer to their conversation by it.
 */
type Talk = Partial<New<StoredConversation>> & { id: number }

function talk(fields: Talk, lines: [from: '<' | '>', text: string][], endedAgo: number) {
  // Lines are 4 minutes apart and the last one falls on endedAgo: four lines that ended 70 minutes
  // ago were written 82, 78, 74 and 70 minutes ago.
  const at = (line: number) => endedAgo + (lines.length - 1 - line) * 4
  const messages = lines.map(([from, contenido], line) => ({
    tipo: 'text',
    contenido,
    ...sideOf(from, at(line)),
  }))
  // The window depends on the contact's last line, not on the last line of all. In the first talk
  // that is the third of four, so with an end 70 minutes ago the contact was last heard 74 minutes
  // ago.
  file(fields, messages, at(lines.findLastIndex(([from]) => from === '<')))
}

/**
 * The time is required here, since file takes the conversation's beginning and its last activity
 * from the messages.
 */
type Draft = Partial<New<InboxMessage>> & Pick<InboxMessage, 'tipo' | 'direccion'> & { created_at: string }

function sideOf(from: '<' | '>', ago: number) {
  const created_at = minutesAgo(ago)
  if (from === '<') return { direccion: 'entrante' as const, created_at }
  // What the company wrote counts as sent, delivered and read in the same moment; a draft that
  // needs another state overrides this afterwards.
  return {
    direccion: 'saliente' as const,
    created_at,
    estado: 'read',
    enviado_at: created_at,
    entregado_at: created_at,
    leido_at: created_at,
    enviado_por: AGENT,
    enviador: { nombre: 'Felipe', apellido: 'Contreras Vidal' },
  }
}

/**
 * The messages must not be empty and must run from oldest to newest, because the first and the
 * last supply the conversation's summary.
 */
function file(fields: Talk, messages: Draft[], lastHeard: number) {
  const last = messages.at(-1)!
  // A conversation that names no channel, such as 5, 6 or 7, is taken as WhatsApp.
  const isWhatsApp = (fields.canal ?? 'whatsapp') === 'whatsapp'
  // Only WhatsApp gets a reply window, which lasts a day from the contact's last message: heard 74
  // minutes ago, it shuts in 1440 - 74 = 1366 minutes. Heard longer ago than a day, it has already
  // shut. The given fields are spread last, so they win over the derived ones.
  inboxConversations.create({
    ultimo_mensaje: last.contenido ?? null,
    ultimo_mensaje_at: last.created_at,
    ultimo_mensaje_entrante: last.direccion === 'entrante',
    ...(isWhatsApp && { ventana_inicio: minutesAgo(lastHeard), ventana_expira: minutesAgo(lastHeard - DAY) }),
    created_at: messages[0]!.created_at,
    ...fields,
  } as New<StoredConversation>)
  // The conversation is stored by now, and the listener in automaticAgent.ts that looks it up for
  // each incoming message can find it.
  messages.forEach((message, place) => {
    // Id and position together keep these apart within the demo, as in "wamid.demo.5.419".
    const wamid =
      message.direccion === 'entrante' && isWhatsApp ? `wamid.demo.${fields.id}.${place}` : undefined
    inboxMessages.create({ wamid, ...message, conversacion_id: fields.id } as New<InboxMessage>)
  })
}

/** Some months with one customer: every kind of message, again and again. */
function addLongOne() {
  const kinds = everyKind()
  const lines = TALKS.flat()
  const messages = Array.from({ length: 420 }, (_, place): Draft => {
    // The messages are 97 minutes apart, so the first lies 30 + 419 × 97 = 40,673 minutes back,
    // about 28 days, and the last 30 minutes.
    const ago = 30 + (419 - place) * 97
    // Every fifth message is a special one. That makes 84 of them for the 16 kinds, so each kind
    // appears at least five times.
    const special = place % 5 === 4 ? kinds[Math.floor(place / 5) % kinds.length] : undefined
    const line = lines[place % lines.length]!
    const from = special?.from ?? line[0]
    // The last message is put on the contact's side whatever its kind, to agree with the 30
    // minutes that file is told below.
    const base = sideOf(place === 419 ? '<' : from, ago)
    // The special fields come after the base, so a message that failed replaces the "read" that
    // sideOf gave it.
    return special ? { ...base, ...special.message } : { tipo: 'text', contenido: line[1], ...base }
  })
  file(
    {
      id: 5,
      telefono: '56998870021',
      nombre_contacto: 'Marcela Fuentes · Supermercado Los Álamos',
      asignado_a: AGENT,
      tags: [TAGS[0]!, TAGS[2]!],
    },
    messages,
    30,
  )
}

/**
 * The side is kept apart from the message because sideOf turns it into the direction, the time and
 * the sender's fields.
 */
type Special = { from: '<' | '>'; message: Partial<Draft> & { tipo: string } }

/**
 * Covers the shapes that the data can take, not just the types: a payload as an object and as JSON
 * text, a file name beside the payload and inside it, contacts with many details and with a name
 * alone.
 */
function everyKind(): Special[] {
  // Every call stores the files anew, so they are fetched once and shared by all the repetitions.
  const files = demoFiles()
  const buttons = ['Mañana', 'Esta semana'].map(title => ({ type: 'reply', reply: { id: title, title } }))
  return [
    { from: '<', message: { tipo: 'image', media_url: files.photo, contenido: 'Así quedó la pantalla' } },
    { from: '>', message: { tipo: 'image', media_url: files.photo, contenido: 'terminal.jpg' } },
    { from: '<', message: { tipo: 'audio', media_url: '/sounds/chime.mp3' } },
    { from: '<', message: { tipo: 'video', media_url: files.video, contenido: 'Hace este ruido' } },
    {
      from: '>',
      message: {
        tipo: 'document',
        media_url: files.receipt,
        media_filename: 'comprobante-retiro.pdf',
        webhook_payload: { mime_type: 'application/pdf', file_size: 1536, caption: 'Comprobante del retiro' },
      },
    },
    {
      from: '<',
      message: {
        tipo: 'document',
        media_url: files.note,
        webhook_payload: { filename: 'horarios.txt', mime_type: 'text/plain', file_size: 310 },
      },
    },
    { from: '<', message: { tipo: 'sticker', media_url: files.sticker } },
    {
      from: '<',
      message: {
        tipo: 'location',
        location_latitude: -33.4569,
        location_longitude: -70.6483,
        location_name: 'Supermercado Los Álamos',
        location_address: 'San Diego 1245, Santiago',
      },
    },
    {
      from: '<',
      message: {
        tipo: 'contacts',
        webhook_payload: {
          contacts: [
            {
              name: { formatted_name: 'Luis Fuentes' },
              phones: [{ phone: '+56 9 8123 4567', type: 'CELL' }],
              emails: [{ email: 'luis@losalamos.example', type: 'WORK' }],
              org: { company: 'Los Álamos', title: 'Bodega' },
              urls: [{ url: 'www.losalamos.example' }],
              birthday: '1990-03-05',
            },
            { name: { formatted_name: 'Recepción' }, phones: [{ phone: '+56 2 2345 6789' }] },
            { name: { formatted_name: 'Contabilidad' } },
          ],
        },
      },
    },
    {
      from: '>',
      message: {
        tipo: 'interactive',
        es_bot: true,
        contenido: '¿Cuándo te acomoda la visita?',
        webhook_payload: {
          interactive: {
            type: 'button',
            body: { text: '¿Cuándo te acomoda la visita?' },
            action: { buttons },
          },
        },
      },
    },
    { from: '<', message: { tipo: 'interactive', contenido: 'Mañana', button_payload: 'Mañana' } },
    {
      from: '>',
      message: {
        tipo: 'interactive',
        es_bot: true,
        webhook_payload: JSON.stringify({
          interactive: {
            type: 'list',
            body: {
              text: '¿En qué te podemos ayudar hoy? Elige una de las opciones y te responde quien sabe del tema.',
            },
            action: {
              button: 'Ver temas',
              sections: [
                {
                  title: 'Soporte',
                  rows: [
                    { title: 'Terminal sin señal', description: 'No conecta, no imprime o no enciende' },
                    { title: 'Pedir papel' },
                  ],
                },
              ],
            },
          },
        }),
      },
    },
    {
      from: '>',
      message: {
        tipo: 'interactive',
        interactive_type: 'location_request_message',
        contenido: '📍 Compártenos tu ubicación para enviar al técnico.',
      },
    },
    {
      from: '>',
      message: {
        tipo: 'template',
        contenido: 'Template: visita_agendada',
        webhook_payload: {
          template_name: 'visita_agendada',
          header: 'Tu visita técnica',
          body: 'Hola {{1}}, tu visita quedó para el {{2}}.',
          variables: ['Marcela', 'martes a las 10:00'],
          footer: 'Servicio técnico',
          buttons: [
            { type: 'URL', text: 'Ver detalle' },
            { type: 'QUICK_REPLY', text: 'Cambiar la hora' },
          ],
        },
      },
    },
    {
      from: '>',
      message: {
        tipo: 'text',
        contenido: 'Sí, va camino al local.',
        reply_to: {
          direccion: 'entrante',
          enviador: { nombre: 'Marcela' },
          contenido: '¿Ya salió el técnico?',
        },
        reactions: [
          { id: 1, reaction_emoji: '👍', direccion: 'entrante', wa_id: '56998870021' },
          {
            id: 2,
            reaction_emoji: '❤️',
            direccion: 'saliente',
            enviado_por: COORDINATOR,
            enviador: { nombre: 'Camila' },
          },
        ],
      },
    },
    {
      from: '>',
      message: {
        tipo: 'text',
        contenido: 'Te dejo la guía: https://velora.example/guia-terminal',
        estado: 'failed',
        fallido_at: minutesAgo(DAY),
        error_code: '131026',
        error_mensaje: 'El número no puede recibir mensajes de WhatsApp.',
      },
    },
  ]
}
