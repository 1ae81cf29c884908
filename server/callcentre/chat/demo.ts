import { inDays } from '../../core/clock'
import {
  campaigns,
  cannedAnswers,
  interactions,
  mailboxes,
  smsAccounts,
  smsMessages,
  voiceMessages,
  websites,
} from '../records'

const CAMPAIGNS: [type: string, number: number, name: string | null, active: boolean][] = [
  ['ivr', 1, 'Recordatorio de pago', true],
  ['ivr', 2, 'Encuesta de satisfacción', false],
  ['preview', 1, 'Renovación de contratos', true],
  ['preview', 12, null, false],
  ['progressive', 1, 'Recuperar clientes', false],
  ['predictive', 1, 'Oferta de otoño', false],
  ['predictive', 2, 'Cobranza temprana', true],
]

const TEXTS = [
  'Su técnico llega hoy entre 15:00 y 17:00.',
  'Gracias, quedó funcionando.',
  'Su orden está lista para retiro en Alameda 1340.',
  '¿Pueden venir mañana en la mañana?',
  'Recuerde su visita de mañana. Responda SI para confirmar.',
  'SI',
]

/** What reaches people, and comes from them, on other ways than a call. */
export default function demo() {
  for (const [type, number, name, active] of CAMPAIGNS) campaigns.create({ type, number, name, active })

  mailboxes.create({
    name: 'Mesa de ayuda',
    mailbox: '900',
    email: 'ayuda@velora.test',
    context: 'from-internal',
    fullname: 'Lorena Zúñiga Farías',
  })
  mailboxes.create({ name: null, mailbox: '901', email: 'ventas@velora.test', context: 'from-internal' })
  mailboxes.create({ name: 'Emergencias', mailbox: '999' })
  mailboxes.create({})
  for (let index = 0; index < 14; index++) {
    voiceMessages.create({
      callerid: index % 5 === 4 ? null : `+5698${String(1_234_567 + index * 7919).slice(0, 7)}`,
      duration: [75, 12, 0, 48, 131][index % 5]!,
      origdate: inDays(-index * 0.7 - 0.05),
      mailboxuser: ['900', '901', '999'][index % 3]!,
      read: index > 3,
    })
  }

  websites.create({ name: 'Tienda en línea', domain: 'tienda.velora.test', active: true })
  websites.create({ name: 'Portal de clientes', url: 'https://portal.velora.test/ayuda', active: true })
  websites.create({ name: null, active: false })
  const said: [name: string | null, status: string | null, body: string | null][] = [
    ['Marta Olivares', 'open', '¿Hasta qué hora atienden hoy? Necesito cambiar el rollo de la impresora.'],
    [null, null, null],
    ['Hotel Costa Brava', 'pending', 'Les mando la foto del equipo en un momento.'],
    ['Hernán Cofré', 'closed', 'Muchas gracias, quedó claro.'],
  ]
  for (const [name, status, body] of said)
    interactions.create({ contact: name ? { name } : null, status, lastMessage: body ? { body } : null })
  cannedAnswers.create({
    key: 'saludo',
    value: 'Hola, gracias por escribir a Servicios Andes. ¿En qué te ayudo?',
  })
  cannedAnswers.create({ key: 'horario', value: 'Atendemos de lunes a viernes, de 9:00 a 18:30.' })
  cannedAnswers.create({ name: 'Despedida', content: 'Que tengas un buen día.' })

  smsAccounts.create({ name: 'Avisos', phone: '+56900001111', active: true })
  smsAccounts.create({ name: null, phone: '+56900002222', active: true })
  smsAccounts.create({ name: 'Campañas', number: '+56900003333', active: false })
  for (let index = 0; index < 64; index++) {
    const isReceived = index % 2 === 1
    const customer = `+5697${String(7_654_321 - index * 4_099).slice(0, 7)}`
    smsMessages.create({
      direction: isReceived ? 'inbound' : 'outbound',
      from: isReceived ? customer : '+56900001111',
      to: isReceived ? '+56900001111' : customer,
      body: TEXTS[index % TEXTS.length]!,
      createdAt: inDays(-index * 0.21 - 0.02),
    })
  }
}
