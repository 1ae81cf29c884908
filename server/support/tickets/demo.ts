/*
 * Fills the support desk with demo data: permissions for two roles, five categories, and sixty
 * tickets with their answers, history entries and files. Nothing is random: texts, agent,
 * customer, state and rating follow from a ticket's index, mostly by remainders, and its times
 * from the clock. The users and customers it points to by id have to exist before it runs, and the
 * categories are made before the tickets that refer to them.
 */
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { ticketStates } from '@/support/model/ticket'
import { now } from '../../core/clock'
import { grant } from '../../core/demo'
import { users } from '../../core/staff'
import { storePrivateBytes } from '../../core/storage'
import { smallPdf, TERMINAL } from '../../messaging/officialInbox/demoFiles'
import { customers } from '../portal/customers'
import { REQUESTS } from './demoRequests'
import { actions, categories, createTicket, replies, ticketFiles, tickets } from './records'
import { stateLabel } from './shown'

/**
 * An entry's place plus one becomes the category's id, which is what `category` in the requests
 * points to: moving an entry moves its tickets to another category.
 */
const CATEGORIES: [nombre: string, descripcion: string, icono: string, color: string][] = [
  ['Equipos', 'Terminales, impresoras y cables', 'package', '#3B82F6'],
  ['Facturación', 'Cobros y documentos', 'credit-card', '#10B981'],
  ['Acceso', 'Claves y usuarios', 'shield', '#8B5CF6'],
  ['Despachos', 'Envíos y retiros', 'truck', '#F97316'],
  ['Capacitación', 'Cursos para el personal de caja', 'users', '#14B8A6'],
]

const COUNT = 60
/** Those of the last days are still worked on, in every open state. */
const OPEN = 16
/**
 * User ids, picked by remainder: index 7 gives 96 (7 % 5 = 2). An id listed twice gets twice the
 * share.
 */
const AGENTS = [4, 95, 96, 4, 95]
const CUSTOMERS = [1, 3, 4, 1, 2, 5, 1, 3, 6, 4]
/**
 * By remainder too, but used only for finished tickets; null leaves one unrated.
 */
const RATINGS = [5, 4, null, 5, 5, 3, 4, null, 5, 4, 2]

const MINUTE = 60_000
const HOUR = 60 * MINUTE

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
  // Oldest first, since `createTicket` takes a number above the highest so far: the numbers then
  // rise with the dates.
  for (let index = 0; index < COUNT; index++) addTicket(index)
}

/** Half a year of them, the last one from this hour, and closer together the newer they are. */
const ageOf = (index: number) => {
  // Place 0 is 25 minutes old, place 1 about 10.5 hours, place 59 about 179 days. The squared term
  // is what widens the gaps with age.
  const place = COUNT - 1 - index
  return 25 * MINUTE + place * 9 * HOUR + place * place * 1.08 * HOUR
}

function stateOf(index: number): string {
  const place = COUNT - 1 - index
  // With 60 and 16, indexes 0 to 43 are finished; of these 4, 13, 22, 31 and 40 are `resuelto`,
  // the others `cerrado`.
  if (place >= OPEN) return index % 9 === 4 ? 'resuelto' : 'cerrado'
  return place === 0 ? 'en_proceso' : ticketStates.options[place % ticketStates.options.length]!.value
}

function addTicket(index: number) {
  const { category, asunto, descripcion, answer, thanks, resolution } = REQUESTS[index % REQUESTS.length]!
  const estado = stateOf(index)
  const isLast = index === COUNT - 1
  const isNew = estado === 'nuevo'
  const isDone = estado === 'resuelto' || estado === 'cerrado'
  const agent = users.findOrFail(isLast ? 4 : AGENTS[index % AGENTS.length])
  const customer = customers.findOrFail(CUSTOMERS[index % CUSTOMERS.length])
  const asked = now() - ageOf(index)
  // Whatever was done to it took a day and a half at most, and lies in the past.
  const span = Math.min(ageOf(index), 36 * HOUR)
  // Share 0 is the moment of asking, 1 the end of the span. The newest ticket has a span of 25
  // minutes, so 0.8 falls 20 minutes after asking; a flat 36 hours would put it in the future.
  const after = (share: number) => new Date(asked + span * share).toISOString()

  // `createTicket` writes no history, unlike `openTicket`, so the entries below are made one by
  // one with times of their own.
  const ticket = createTicket({
    asunto,
    descripcion,
    estado,
    prioridad: priorities.options[(index * 7 + (index >> 2)) % 4]!.value,
    categoria_id: category,
    usuario_cliente_id: customer.id,
    agente_asignado_id: isNew ? null : agent.id,
    cc_emails: index % 7 === 3 ? ['gerencia@correo.test'] : [],
    calificacion: isDone ? (RATINGS[index % RATINGS.length] ?? null) : null,
    resolucion: estado === 'cerrado' ? resolution : null,
    fecha_resolucion: isDone ? after(0.8) : null,
    created_at: after(0),
  })
  // `descripcion` stands after the spread so that the name gets in front of it. A customer's entry
  // has no user id, as in `changeTicket`.
  const note = (
    at: number,
    who: { id?: number; nombre: string; apellido: string },
    entry: Pick<Parameters<typeof actions.create>[0], 'accion' | 'descripcion'> & { valor_nuevo?: string },
  ) =>
    actions.create({
      ticket_id: ticket.id,
      usuario_id: who === agent ? agent.id : null,
      usuario_nombre: fullName(who),
      es_interno: false,
      created_at: after(at),
      ...entry,
      descripcion: `${fullName(who)} ${entry.descripcion}`,
    })
  const reply = (at: number, mensaje: string, from: 'cliente' | 'agente', es_interno = false) => {
    const who = from === 'cliente' ? customer : agent
    note(at, who, {
      accion: 'respuesta_agregada',
      descripcion: es_interno ? 'dejó una nota interna' : 'respondió',
      ...(es_interno && { es_interno }),
    })
    return replies.create({
      ticket_id: ticket.id,
      mensaje,
      es_interno,
      autor_tipo: from,
      autor_nombre: fullName(who),
      created_at: after(at),
    })
  }
  const attach = (bytes: string, ending: string, nombre_original: string, respuesta_id: number | null) =>
    ticketFiles.create({
      ticket_id: ticket.id,
      respuesta_id,
      ruta: storePrivateBytes(bytes, 'soporte', ending),
      nombre_original,
    })

  // Entries go in by rising time, because `ticketForAgents` gets the newest on top by just
  // reversing the stored order.
  note(0, customer, { accion: 'creado', descripcion: 'creó el ticket' })
  if (!isNew) {
    note(0.1, agent, { accion: 'asignado', descripcion: 'tomó el ticket', valor_nuevo: fullName(agent) })
    if (index % 4 === 3) reply(0.2, 'El cliente tiene contrato con prioridad.', 'agente', true)
    const answered = reply(0.3, answer, 'agente')
    if (isLast) {
      attach(TERMINAL, '.svg', 'terminal-caja-2.svg', null)
      attach(smallPdf('Orden de visita'), '.pdf', 'orden-de-visita.pdf', answered.id)
    }
    if (index % 3) reply(0.6, thanks, 'cliente')
    // The same share as `fecha_resolucion`, so history and ticket agree on the moment.
    note(0.8, agent, {
      accion: 'estado_cambiado',
      descripcion:
        estado === 'cerrado' ? `cerró el ticket: ${resolution}` : `cambió el estado a ${stateLabel(estado)}`,
      valor_nuevo: stateLabel(estado),
    })
    if (ticket.calificacion)
      note(0.95, customer, {
        accion: 'calificado',
        descripcion: `calificó la atención con ${ticket.calificacion} de 5`,
        valor_nuevo: String(ticket.calificacion),
      })
  }
  tickets.update(ticket.id, { updated_at: after(isNew ? 0 : 0.95) } as object)
}
