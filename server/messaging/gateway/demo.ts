/*
 * Seeds the gateway inbox with sample data: two permissions, three tags, three quick replies and
 * 72 conversations with fixed ids. Messages are written straight into their collection and not
 * through the sending code, so nothing is broadcast and no unread count grows. Each conversation
 * goes through one helper, which counts all times back from the server's clock. One conversation
 * holds a message of each kind, one is long enough to need several loads, and the rest fill the
 * pages of the list.
 */
import type { GatewayMessage } from '@/messaging/model/gateway'
import { now } from '../../core/clock'
import { grant } from '../../core/demo'
import { storePrivateBytes } from '../../core/storage'
import { tone } from '../../core/tone'
import { demoFiles } from '../officialInbox/demoFiles'
import { MAY } from '../permissions'
import {
  gatewayConversations,
  gatewayMessages,
  gatewayReplies,
  gatewayTags,
  type StoredConversation,
} from './records'

const COORDINATOR = 3
const AGENT = 4
const MINUTE = 60_000
const DAY = 24 * 60
/**
 * The clock is read at each call. ISO text in UTC sorts by time as plain text, which the list in
 * page.ts relies on when it compares with localeCompare.
 */
const minutesAgo = (minutes: number) => new Date(now() - minutes * MINUTE).toISOString()

/**
 * Eight trades against seven places give 56 different names before a pair comes back, so of the 70
 * listed conversations the last 14 repeat names of the first ones.
 */
const TRADES = [
  'Bazar',
  'Kiosco',
  'Carnicería',
  'Florería',
  'Veterinaria',
  'Lavandería',
  'Pastelería',
  'Óptica',
]
const PLACES = [
  'Los Olivos',
  'La Cordillera',
  'Doña Rosa',
  'El Faro',
  'San Martín',
  'Las Camelias',
  'Puente Alto',
]
const STATES = ['abierta', 'en_proceso', 'resuelta', 'cerrada'] as const
const ENDINGS = [
  'Muchas gracias, quedó funcionando.',
  'Ok, los espero el martes.',
  'Ya retiraron el equipo, gracias.',
  '¿Me confirman la hora, por favor?',
]
/**
 * With conversations 3 and 4 this makes 72, three pages of 30 for the coordinator. Of the 70, 17
 * are the coordinator's own, which leaves the agent 55 and two pages. The test counts these pages,
 * so change the number with care.
 */
const LISTED = 70

type Line = Omit<GatewayMessage, 'id' | 'conversacion_id'>

/** A conversation whose messages are some minutes apart, the last so many minutes ago. */
function talk(
  draft: Partial<StoredConversation> & { id: number },
  until: number,
  apart: number,
  lines: Line[],
) {
  // The last line falls exactly at until, and each earlier one is apart minutes older. With three
  // lines, until 2880 and apart 9, they are 2898, 2889 and 2880 minutes old.
  const at = (place: number) => minutesAgo(until + (lines.length - 1 - place) * apart)
  // Nothing updates the conversation when the messages below are created, so its last text and
  // both times have to be set here.
  gatewayConversations.create({
    ...draft,
    ultimo_mensaje: lines.at(-1)?.mensaje ?? '',
    ultimo_mensaje_at: at(lines.length - 1),
    created_at: at(0),
  } as StoredConversation)
  for (const [place, line] of lines.entries()) {
    // A line may replace the type and the read state, but not its conversation or its time, which
    // come after the spread.
    gatewayMessages.create({
      tipo: 'text',
      ...(line.direccion === 'saliente' && { estado: 'leido' }),
      ...line,
      conversacion_id: draft.id,
      created_at: at(place),
    })
  }
}

export default function demo() {
  grant('Agente', ['editar incidentes'])
  // With this permission isOpenTo also accepts conversations that belong to somebody else.
  grant('Coordinador', [MAY.readWholeGateway])

  gatewayTags.create({ id: 1, nombre: 'Batería', color: '#D97706' })
  gatewayTags.create({ id: 2, nombre: 'Visita agendada', color: '#2563EB' })
  gatewayTags.create({ id: 3, nombre: 'Retiro', color: '#059669' })

  gatewayReplies.create({
    id: 1,
    nombre: 'Saludo',
    descripcion: 'Al comenzar',
    mensaje: 'Hola {nombre}, soy {agente} de la mesa de ayuda. ¿En qué le puedo ayudar?',
    activo: true,
  })
  gatewayReplies.create({
    id: 2,
    nombre: 'Visita confirmada',
    descripcion: 'Cuando el técnico ya tiene fecha',
    mensaje: 'Su visita por el incidente {incidente} quedó para el {fecha_visita}.',
    activo: true,
  })
  // Being inactive, it is left out of the active list and refused when an agent applies it.
  gatewayReplies.create({
    id: 3,
    nombre: 'Horario de fiestas',
    mensaje: 'El 18 y 19 de septiembre atendemos de 10:00 a 14:00.',
    activo: false,
  })

  talk(
    {
      id: 3,
      telefono: '56933310203',
      nombre_contacto: 'Cafetería Mirador',
      asignado_a: AGENT,
      tag_ids: [1, 3],
    },
    DAY,
    2,
    everyKind(),
  )
  // Its 130 messages exceed the 50 that one answer carries, so reading it to the start takes three
  // loads: 50, 50 and 30.
  talk(
    { id: 4, telefono: '56933310204', nombre_contacto: 'Ferretería Alameda', asignado_a: AGENT },
    DAY + 60,
    7,
    Array.from({ length: 130 }, (_, place) => ({
      mensaje: `${place + 1}. ${place % 3 ? 'Vamos por el siguiente terminal.' : 'Serie leída y anotada.'}`,
      direccion: place % 3 ? 'saliente' : 'entrante',
    })),
  )
  // State and agent both repeat every four places, so they go together: the agent's are open or
  // resolved, the free ones in progress, the coordinator's closed. Each conversation is a day and
  // 11 minutes older than the one before, so the list shows them in this order. The number's tail
  // stays at five digits, from 10000 to 12553.
  for (let place = 0; place < LISTED; place++) {
    talk(
      {
        id: 101 + place,
        telefono: `569444${String(10_000 + place * 37)}`,
        nombre_contacto: `${TRADES[place % TRADES.length]} ${PLACES[place % PLACES.length]}`,
        asignado_a: [AGENT, null, AGENT, COORDINATOR][place % 4],
        estado: STATES[place % STATES.length],
        tag_ids: place % 3 ? [] : [1 + (place % 2), 3],
      },
      (2 + place) * DAY + place * 11,
      9,
      [
        { mensaje: 'Buenas tardes, escribo por el terminal del local.', direccion: 'entrante' },
        { mensaje: 'Buenas tardes, lo revisamos de inmediato.', direccion: 'saliente' },
        { mensaje: ENDINGS[place % ENDINGS.length]!, direccion: 'entrante' },
      ],
    )
  }
}

function everyKind(): Line[] {
  const files = demoFiles()
  const voice = `/storage/${storePrivateBytes(tone(), 'textmebot', '.wav')}`
  const from = (direccion: Line['direccion'], tipo: string, mensaje: string, metadata?: object): Line => ({
    ...{ direccion, tipo, mensaje, metadata },
  })
  // The last line has to carry text, because talk copies it unchanged as the conversation's
  // preview; ending on the video or the audio would leave the preview empty.
  return [
    from('entrante', 'text', 'Hola, el equipo *no enciende* y la _pantalla_ quedó ~azul~ negra.'),
    from(
      'saliente',
      'text',
      'La guía está en https://ayuda.velora.test/guia_de_uso o llámenos al 56 912345678.',
    ),
    from('entrante', 'image', 'Así se ve', { media_url: files.photo, mime_type: 'image/svg+xml' }),
    from('entrante', 'video', '', { media_url: files.video, mime_type: 'video/webm' }),
    from('entrante', 'audio', '', { media_url: voice, mime_type: 'audio/wav' }),
    from('saliente', 'document', 'El comprobante', {
      media_url: files.receipt,
      filename: 'comprobante.pdf',
      mime_type: 'application/pdf',
      filesize: 2048,
    }),
    from('entrante', 'location', '📍 Local', {
      latitude: -33.4372,
      longitude: -70.6506,
      address: 'Alameda 1340, Santiago',
    }),
    from('saliente', 'template', 'Su retiro está agendado para mañana.', {
      buttons: [{ text: 'Confirmar' }, { text: 'Cambiar fecha' }],
      footer: 'Mesa de ayuda',
    }),
    from('saliente', 'interactive', '¿Qué necesita?', {
      type: 'list',
      header: { text: 'Opciones' },
      action: {
        button: 'Ver opciones',
        sections: [
          {
            title: 'Terminal',
            rows: [{ title: 'Cambio de equipo', description: 'En 24 horas' }, { title: 'Papel' }],
          },
        ],
      },
    }),
    from('entrante', 'text', 'Cambio de equipo, por favor.'),
  ]
}
