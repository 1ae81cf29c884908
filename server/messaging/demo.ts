/*
 * Fills the demo with chat permissions and with two sets of conversations, those of the inbox and
 * those of the gateway. Both sets are written as `Talk` tuples, and each becomes one conversation
 * record plus a message for each of its lines. The conversation's summary isn't written by hand:
 * its last message and its creation time are taken from the lines. Times are minutes counted back
 * from now, so the talks look recent whenever the demo starts.
 */
import { now } from '../core/clock'
import { grant } from '../core/demo'
import { gatewayConversations, gatewayMessages } from './gateway/records'
import { inboxConversations, inboxMessages } from './officialInbox/records'

const COORDINATOR = 3
const AGENT = 4
/** Which the first customer of the inbox asks about. */
const INCIDENT = 103

/**
 * A negative number gives a time still to come, which the end of the reply window below relies on.
 */
const minutesAgo = (minutes: number) => new Date(now() - minutes * 60_000).toISOString()

/** What the merchants of the gateway's conversations write about. */
const GATEWAY_INCIDENTS: Record<number, number> = { 1: 112, 2: 105 }

/** Minutes ago, who wrote (`<` a contact, `>` an agent) and what. */
type Line = [minutes: number, from: '<' | '>', text: string]
/**
 * The lines must be there and run from the oldest to the newest: the first one dates the
 * conversation, the last one is shown as its latest message.
 */
type Talk = [
  id: number,
  telefono: string,
  nombre: string | null,
  asignado_a: number | null,
  unread: number,
  lines: Line[],
]

const INBOX: Talk[] = [
  [
    1,
    '56981234410',
    'Rosa Henríquez · Panadería San Camilo',
    AGENT,
    2,
    [
      [190, '<', 'Buenos días, el terminal quedó sin señal desde ayer en la tarde.'],
      [186, '>', 'Buenos días, Rosa. Lo revisamos: ¿qué luces muestra el equipo?'],
      [181, '<', 'Una roja al lado del cable.'],
      [178, '>', 'Gracias. Agendé la visita de un técnico para hoy mismo.'],
      [14, '<', '¿El técnico viene en camino?'],
      [12, '<', 'Tengo que salir en media hora.'],
    ],
  ],
  [
    2,
    '56977401182',
    'Farmacia Los Boldos',
    null,
    1,
    [[38, '<', 'Hola, necesitamos papel para el POS de la caja 2.']],
  ],
  [
    3,
    '56961558230',
    'Café Literario Bustamante',
    AGENT,
    0,
    [
      [1500, '<', 'Ya podemos cobrar con tarjeta, muchas gracias.'],
      [1497, '>', 'Nos alegra. Que tenga buen día.'],
    ],
  ],
  [4, '56944120975', null, COORDINATOR, 1, [[52, '<', '¿A qué hora cierran hoy?']]],
]

const GATEWAY: Talk[] = [
  [
    1,
    '56930127744',
    'Minimarket El Roble',
    null,
    3,
    [
      [75, '<', 'Buenas, el equipo dice "error de batería".'],
      [74, '<', 'Y no enciende si lo desconecto.'],
      [71, '<', '¿Lo cambian ustedes?'],
    ],
  ],
  [
    2,
    '56958813306',
    'Óptica Visión Sur',
    AGENT,
    1,
    [
      [240, '>', 'Su visita quedó para mañana a las 10:00.'],
      [22, '<', 'Perfecto, los esperamos. Pregunten por Carolina.'],
    ],
  ],
]

export default function demo() {
  grant('Agente', ['ver chat whatsapp oficial', 'ver chat textmebot', 'ver chat interno'])
  grant('Coordinador', ['ver chat whatsapp oficial', 'ver chat textmebot', 'ver chat interno'])
  grant('Técnico', ['ver chat interno'])
  grant('Admin', ['ver chat interno'])

  for (const [id, telefono, nombre_contacto, asignado_a, no_leidos, lines] of INBOX) {
    const [minutes, from, text] = lines.at(-1)!
    // The smallest number of minutes is the contact's latest message, and the window ends 24 hours
    // after it. In talk 1 that is 12, so it expires at 12 - 1440 = -1428, almost a day ahead; in
    // talk 3 it is 1500, so it ended 60 minutes ago. An inbox talk needs a line from the contact:
    // without one the minimum is Infinity, and no date can be made of it.
    const lastHeard = Math.min(...lines.filter(([, who]) => who === '<').map(([at]) => at))
    inboxConversations.create({
      id,
      canal: 'whatsapp',
      telefono,
      nombre_contacto,
      estado: 'abierta',
      asignado_a,
      no_leidos,
      ultimo_mensaje: text,
      ultimo_mensaje_at: minutesAgo(minutes),
      ultimo_mensaje_entrante: from === '<',
      ventana_expira: minutesAgo(lastHeard - 24 * 60),
      qpl_incidente_id: id === 1 ? INCIDENT : null,
      created_at: minutesAgo(lines[0]![0]),
    })
    for (const [at, who, contenido] of lines) {
      inboxMessages.create({
        conversacion_id: id,
        tipo: 'text',
        contenido,
        direccion: who === '<' ? 'entrante' : 'saliente',
        created_at: minutesAgo(at),
      })
    }
  }

  for (const [id, telefono, nombre_contacto, asignado_a, no_leidos, lines] of GATEWAY) {
    // The sender is skipped here, as these records keep neither the direction of the last message
    // nor a reply window.
    const [minutes, , text] = lines.at(-1)!
    gatewayConversations.create({
      id,
      telefono,
      nombre_contacto,
      estado: 'abierta',
      asignado_a,
      no_leidos,
      qpl_incidente_id: GATEWAY_INCIDENTS[id],
      tag_ids: [id],
      ultimo_mensaje: text,
      ultimo_mensaje_at: minutesAgo(minutes),
      created_at: minutesAgo(lines[0]![0]),
    })
    for (const [at, who, mensaje] of lines) {
      gatewayMessages.create({
        conversacion_id: id,
        mensaje,
        direccion: who === '<' ? 'entrante' : 'saliente',
        created_at: minutesAgo(at),
      })
    }
  }
}
