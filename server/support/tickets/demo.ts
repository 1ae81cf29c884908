import { ticketPriorities, ticketStates } from '@/support/model/ticket'
import { now } from '../../core/clock'
import { grant } from '../../core/demo'
import { users } from '../../core/staff'
import { customers } from '../portal/customers'
import { actions, categories, createTicket, nameOf, replies, stateLabel, tickets } from './records'

const CATEGORIES: [nombre: string, descripcion: string, icono: string, color: string][] = [
  ['Equipos', 'Terminales, impresoras y cables', 'package', '#3B82F6'],
  ['Facturación', 'Cobros y documentos', 'credit-card', '#10B981'],
  ['Acceso', 'Claves y usuarios', 'shield', '#8B5CF6'],
  ['Despachos', 'Envíos y retiros', 'truck', '#F97316'],
]

const REQUESTS: [asunto: string, descripcion: string, answer: string][] = [
  [
    'No imprime boletas',
    'La impresora de la caja 2 no responde desde ayer.\nYa la reiniciamos dos veces.',
    'Enviamos un técnico mañana entre 10 y 12.',
  ],
  [
    'Factura duplicada',
    'Recibimos dos veces la factura de este mes.',
    'Anulamos la segunda. Disculpe la molestia.',
  ],
  ['Olvidé mi contraseña', 'No puedo entrar al portal.', 'Le enviamos un enlace nuevo a su correo.'],
  [
    'El terminal se apaga solo',
    'Pasa cuando lo desconectamos del cargador.',
    'Cambiaremos la batería en la próxima visita.',
  ],
  ['Retiro de equipo antiguo', '¿Cuándo pueden pasar a buscarlo?', 'El jueves por la tarde.'],
  ['Consulta por comisiones', 'La liquidación no coincide con las ventas.', 'Adjuntamos el detalle por día.'],
]

const AGENTS = [4, 95, 96]
const CUSTOMERS = [1, 2, 3, 4]
const STATES = [...ticketStates.options.map(({ value }) => value), 'cerrado', 'cerrado'] as const
const RATINGS = [5, 4, null, 5, 3, 2, 5, null]

const hoursAgo = (hours: number) => new Date(now() - hours * 3_600_000).toISOString()

export default function demo() {
  grant('Agente', ['ver soporte tickets', 'ver soporte ticket detalle', 'editar soporte tickets'])
  grant('Coordinador', [
    'ver soporte tickets',
    'ver soporte ticket detalle',
    'editar soporte tickets',
    'eliminar soporte tickets',
    'ver soporte calificaciones',
    'ver soporte acciones',
    'ver soporte categorías',
    'ver soporte roles portal',
    'ver soporte configuración',
  ])
  for (const [orden, [nombre, descripcion, icono, color]] of CATEGORIES.entries())
    categories.create({ id: orden + 1, nombre, descripcion, icono, color, orden, activo: true })
  for (let index = 0; index < 48; index++) addTicket(index)
}

function addTicket(index: number) {
  const [asunto, descripcion, answer] = REQUESTS[index % REQUESTS.length]!
  const estado = STATES[index % STATES.length]!
  const isNew = estado === 'nuevo'
  const agent = users.findOrFail(AGENTS[index % AGENTS.length])
  const customer = customers.findOrFail(CUSTOMERS[index % CUSTOMERS.length])
  const age = 4 + index * 15
  const isDone = estado === 'resuelto' || estado === 'cerrado'
  const ticket = createTicket({
    asunto,
    descripcion,
    estado,
    prioridad: ticketPriorities.options[(index * 3) % 4]!.value,
    categoria_id: 1 + (index % CATEGORIES.length),
    usuario_cliente_id: customer.id,
    agente_asignado_id: isNew ? null : agent.id,
    calificacion: isDone ? RATINGS[index % RATINGS.length] : null,
    fecha_resolucion: isDone ? hoursAgo(age / 2) : null,
    created_at: hoursAgo(age),
    updated_at: hoursAgo(age / 3),
  })
  const note = (
    hours: number,
    who: typeof agent,
    entry: Pick<Parameters<typeof actions.create>[0], 'accion' | 'descripcion'> & { valor_nuevo?: string },
  ) =>
    actions.create({
      ticket_id: ticket.id,
      usuario_id: who.id,
      usuario_nombre: nameOf(who),
      es_interno: false,
      created_at: hoursAgo(hours),
      ...entry,
    })
  if (isNew) return
  note(age * 0.9, agent, {
    accion: 'asignado',
    descripcion: `${nameOf(agent)} tomó el ticket`,
    valor_nuevo: nameOf(agent),
  })
  const reply = (hours: number, mensaje: string, from: 'cliente' | 'agente', es_interno = false) =>
    replies.create({
      ticket_id: ticket.id,
      mensaje,
      es_interno,
      autor_tipo: from,
      autor_nombre: nameOf(from === 'cliente' ? customer : agent),
      created_at: hoursAgo(hours),
    })
  reply(age * 0.8, answer, 'agente')
  if (index % 2) reply(age * 0.7, 'El cliente tiene contrato con prioridad.', 'agente', true)
  if (index % 3) reply(age * 0.6, 'Muchas gracias.', 'cliente')
  note(age * 0.5, agent, {
    accion: 'estado_cambiado',
    descripcion: `${nameOf(agent)} cambió el estado a ${stateLabel(estado)}`,
    valor_nuevo: stateLabel(estado),
  })
  tickets.update(ticket.id, { updated_at: hoursAgo(age / 3) } as object)
}
