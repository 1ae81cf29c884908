/*
 * Serves the coordinator's create and edit forms for tickets and takes what they send. A GET hands
 * the page its choices; the POST or PUT runs the answer through `readTicket`, which throws on bad
 * input, so nothing after it sees an unchecked ticket. The state is then worked out from the plan,
 * the ticket is saved, and its technician is told. On an edit the stored ticket goes along through
 * each of these steps, because what it holds already is judged more mildly than what is newly
 * chosen.
 */
import type { DynamicFieldRecord, DynamicValue } from '@/fieldservice/model/dynamicFields'
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import type { Saved } from '../../core/records'
import { type FieldErrors, invalid } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post, put } from '../../core/routes'
import { technicians, users } from '../../core/staff'
import { date, idOf, max, oneOf, record, required, validate } from '../../core/validation'
import { COORDINATOR, inOwnCompany, leaveForm, ticketAt } from '../addresses'
import { MAY } from '../permissions'
import {
  changeFieldTicket,
  choicesOf,
  clients,
  dynamicFields,
  equipmentTypes,
  type FieldTicket,
  fieldTickets,
  openFieldTicket,
  servicePoints,
  services,
  shownTicket,
  ticketTypes,
} from '../records'
import { tellTechnician } from './notices'

type Moment = 'creacion_coordinador' | 'informacion'
/**
 * The creation form asks the first kind of question alone, while editing asks both. The same list
 * must go to `choicesFor` and `readTicket`, or a form would show questions that are not checked,
 * or miss ones that are.
 */
const AT_CREATION: Moment[] = ['creacion_coordinador']
const LATER: Moment[] = ['creacion_coordinador', 'informacion']

/** A ticket that is older than a question for new ones goes to a technician without an invented answer. */
const askedAt = (moments: Moment[], ticket?: FieldTicket) =>
  dynamicFields
    .where(({ momento_uso }) => moments.some(moment => moment === momento_uso))
    .map(field => {
      // Without a ticket the types never match, so a new ticket gets every question unchanged.
      // With one, a creation question of its own type with no stored key becomes optional. If the
      // edit moves the ticket to another type, that type's questions stay as strict as they were.
      // The field is copied, so the catalogue's own record keeps its `requerido`.
      const { id, momento_uso, tipo_ticket_id } = field
      const isYounger = tipo_ticket_id === ticket?.tipo_ticket_id && !(id in ticket.campos_dinamicos)
      return isYounger && momento_uso === 'creacion_coordinador' ? { ...field, requerido: false } : field
    })

/** Retired entries of a catalogue are offered no more; a ticket keeps its own. */
const offered = <Entry extends { id: number; activo?: boolean }>(
  entries: readonly Entry[],
  own: number | null | undefined,
) => entries.filter(({ id, activo }) => activo !== false || id === own)

function choicesFor(moments: Moment[], ticket?: FieldTicket) {
  const named = ({ id, nombre }: { id: number; nombre: string }) => ({ id, nombre })
  return {
    clientes: choicesOf(offered(clients.all(), ticket?.cliente_id)),
    servicios: offered(services.all(), ticket?.servicio_id).map(named),
    tiposTicket: ticketTypes.all(),
    tiposEquipo: offered(equipmentTypes.all(), ticket?.tipo_equipo_id).map(named),
    tecnicos: technicians(),
    camposDinamicos: askedAt(moments, ticket),
  }
}

/** What forms and the history call the fields. */
const LABELS = {
  titulo: 'título',
  descripcion: 'descripción',
  prioridad: 'prioridad',
  servicio_id: 'servicio',
  tipo_ticket_id: 'tipo de ticket',
  tipo_equipo_id: 'tipo de equipo',
  equipo_marca_modelo: 'marca y modelo',
  equipo_serie: 'serie',
  cliente_id: 'cliente',
  punto_servicio_id: 'punto de servicio',
  ubicacion_descripcion: 'ubicación',
  fecha_agendada: 'fecha agendada',
  observaciones: 'observaciones',
  campos_dinamicos: 'datos propios del tipo',
} satisfies Partial<Record<keyof FieldTicket, string>>

/**
 * Checks run in two stages: `validate` looks at each field alone, then the code below compares
 * fields with one another and with the stored ticket. Complaints of the second stage are collected
 * and thrown together, so the form can mark them all at once.
 */
function readTicket(moments: Moment[], ticket?: FieldTicket) {
  const sent = validate(
    {
      titulo: [required, max(255)],
      descripcion: [max(5000)],
      prioridad: [required, oneOf(...priorities.values)],
      servicio_id: [required, idOf(services)],
      tipo_ticket_id: [required, idOf(ticketTypes)],
      tipo_equipo_id: [idOf(equipmentTypes)],
      equipo_marca_modelo: [max(255)],
      equipo_serie: [max(255)],
      cliente_id: [required, idOf(clients)],
      punto_servicio_id: [idOf(servicePoints)],
      ubicacion_descripcion: [max(255)],
      tecnico_id: [idOf(users)],
      fecha_agendada: [date],
      observaciones: [max(5000)],
      campos_dinamicos: [record],
    },
    { labels: LABELS, record: ticket },
  )
  const errors: FieldErrors = {}
  // The type must belong to the service that was sent, so changing the service alone is refused
  // until a type of the new service is chosen too.
  if (ticketTypes.find(sent.tipo_ticket_id)?.servicio_id !== sent.servicio_id) {
    errors.tipo_ticket_id = 'Este tipo de ticket es de otro servicio.'
  }
  const point = servicePoints.find(sent.punto_servicio_id)
  // A site may have gone to another client since: what was done there before stays as it was.
  const isAsBefore = point?.id === ticket?.punto_servicio_id && sent.cliente_id === ticket?.cliente_id
  // Say site 3 moved from client 1 to client 2. A ticket of client 1 at site 3 can still be saved,
  // but giving that ticket to client 5 while it keeps site 3 is refused.
  if (point && point.cliente_id !== sent.cliente_id && !isAsBefore) {
    errors.punto_servicio_id = 'Este punto de servicio es de otro cliente.'
  }
  // An inactive client is refused only when newly chosen; otherwise an old ticket could not be
  // edited at all once its client was retired. The site and the technician below follow the same
  // rule.
  if (clients.find(sent.cliente_id)?.activo === false && sent.cliente_id !== ticket?.cliente_id) {
    errors.cliente_id = 'Este cliente está inactivo.'
  }
  if (point?.activo === false && point.id !== ticket?.punto_servicio_id) {
    errors.punto_servicio_id = 'Este punto de servicio está inactivo.'
  }
  const isAssignable = technicians().some(({ id }) => id === sent.tecnico_id)
  if (sent.tecnico_id && !isAssignable && sent.tecnico_id !== ticket?.tecnico_id) {
    errors.tecnico_id = 'Esta persona no trabaja en terreno.'
  }

  // Stored answers are narrowed to the chosen type first, whatever moment they were asked at. So
  // answers this form does not ask for survive an edit, and those of a former type drop out.
  const ofType = ({ tipo_ticket_id }: { tipo_ticket_id: number }) => tipo_ticket_id === sent.tipo_ticket_id
  // Answers to another type's questions would end up on the printed order.
  const kept = Object.entries(ticket?.campos_dinamicos ?? {}).filter(([id]) =>
    dynamicFields.where(ofType).some(field => String(field.id) === id),
  )
  const answers: Record<string, DynamicValue> = Object.fromEntries(kept)
  for (const field of askedAt(moments, ticket).filter(ofType)) {
    // A missing or null answer falls back to the stored one, but an empty string does not and so
    // clears it. Because the loop goes over questions and not over what was sent, ids of other
    // types or unknown ids are never stored.
    const answer = sent.campos_dinamicos?.[field.id] ?? answers[field.id]
    const complaint = complaintAbout(field, answer, ticket?.campos_dinamicos[field.id])
    if (complaint) errors[`campos_dinamicos.${field.id}`] = complaint
    else if (answer !== undefined) answers[field.id] = answer as DynamicValue
  }
  if (Object.keys(errors).length) throw invalid(errors)
  // The checked answers must come after the spread, since `sent` still carries the raw ones.
  return { ...sent, campos_dinamicos: answers }
}

/** What the ticket holds already stays, though its question has other options by now or is of another kind. */
function complaintAbout(
  {
    etiqueta,
    tipo,
    requerido,
    opciones,
  }: Pick<DynamicFieldRecord, 'etiqueta' | 'tipo' | 'requerido' | 'opciones'>,
  answer: unknown,
  held: DynamicValue | undefined,
): string | undefined {
  const isList = tipo === 'checkbox'
  // One text and a list of texts are brought to the same form here: 'E-41' becomes ['E-41'], and a
  // missing answer becomes an empty list. A number, an object or a nested list fails the test for
  // strings.
  const texts = [answer ?? []].flat()
  if (!texts.every(text => typeof text === 'string')) return `El campo ${etiqueta} no es válido.`
  const filled = texts.filter(text => text.trim())
  // This comes before the comparison with the held answer, so a required question left blank is
  // refused even if it was blank before.
  if (requerido && filled.length === 0) return `El campo ${etiqueta} es obligatorio.`
  if (JSON.stringify(answer) === JSON.stringify(held)) return undefined
  // A missing answer counts as the right shape for either kind. Otherwise a checkbox needs a list
  // and all other kinds a single text.
  if (isList !== Array.isArray(answer ?? (isList ? [] : ''))) return `El campo ${etiqueta} no es válido.`
  // With options ['No enciende'] and a held ['No imprime'], an answer naming both passes, since
  // held texts count as known. Any third text is refused.
  const known = [opciones ?? [], held ?? []].flat()
  const isChoice = ['select', 'checkbox', 'radio'].includes(tipo)
  if (isChoice && !filled.every(text => known.includes(text))) {
    return `El campo ${etiqueta} tiene una opción que ya no existe.`
  }
  return undefined
}

type Plan = Pick<FieldTicket, 'tecnico_id' | 'fecha_agendada'>

/** Whoever gets or loses a ticket before anything was done moves it along. Planned anew it no longer waits. */
function stateFor({ tecnico_id, fecha_agendada }: Plan, before?: Plan & Pick<FieldTicket, 'estado'>): string {
  // Taking the date away is no new plan, so a waiting ticket whose date is cleared goes on
  // waiting.
  const isMoved = fecha_agendada && fecha_agendada !== before?.fecha_agendada
  const isPlanned = before?.estado === 'en_espera' && (isMoved || tecnico_id !== before.tecnico_id)
  // A waiting ticket with technician 5 and a new date first becomes 'pendiente' here and
  // 'asignado' on the next line. States other than 'pendiente' and 'asignado', finished ones among
  // them, pass through unchanged.
  const estado = !before || isPlanned ? 'pendiente' : before.estado
  if (tecnico_id && estado === 'pendiente') return 'asignado'
  if (!tecnico_id && estado === 'asignado') return 'pendiente'
  return estado
}

function whatChanged(before: Saved<FieldTicket>, news: Partial<FieldTicket>) {
  // Null and undefined count as equal, so a field that was not sent does not show up as changed
  // when it was empty. Comparing as JSON lets the dynamic answers be compared by content.
  const isSame = (a: unknown, b: unknown) => JSON.stringify(a ?? null) === JSON.stringify(b ?? null)
  // `LABELS` decides which fields are compared: a new form field without an entry there would
  // change without a word in the history. The technician is left out on purpose of the loop, as
  // the lines below give it a sentence of its own.
  const names = Object.entries(LABELS).flatMap(([field, label]) =>
    isSame(before[field as keyof FieldTicket], news[field as keyof FieldTicket]) ? [] : [label],
  )
  const parts = names.length ? [`Cambió: ${names.join(', ')}`] : []
  if (isSame(before.tecnico_id, news.tecnico_id)) {
    return { accion: 'ticket_editado', descripcion: parts[0] ?? 'Sin cambios' }
  }
  const name = fullName(users.find(news.tecnico_id))
  const descripcion = [name ? `Asignado a ${name}` : 'Quedó sin técnico', ...parts].join('. ')
  return { accion: name ? 'tecnico_asignado' : 'tecnico_quitado', descripcion }
}

const TICKETS = 'fieldservice.coordinador.tickets'
const ALL = `${COORDINATOR}/tickets`

export default [
  get(`${TICKETS}.create`, { path: `${ALL}/create`, permission: MAY.editTickets }, visit => {
    inOwnCompany(visit)
    return page('fieldservice/tickets/CoordinadorTicketCreate', choicesFor(AT_CREATION))
  }),

  post(`${TICKETS}.store`, { path: ALL, permission: MAY.editTickets }, visit => {
    inOwnCompany(visit)
    const sent = readTicket(AT_CREATION)
    // With no earlier ticket, `stateFor` yields 'asignado' if a technician was chosen and
    // 'pendiente' if not. State, coordinator and histories are set here, not taken from the form.
    const ticket = openFieldTicket(visit.user, {
      ...sent,
      estado: stateFor(sent),
      coordinador_id: visit.user.id,
      historial: [],
      historial_visitas: [],
    })
    tellTechnician(visit.user, ticket)
    return leaveForm(`${TICKETS}.create`, `${TICKETS}.show`, ticket).with({
      success: `Ticket ${ticket.numero_ticket} creado`,
    })
  }),

  get(`${TICKETS}.edit`, { path: `${ALL}/{ticket}/edit`, permission: MAY.editTickets }, visit => {
    const ticket = ticketAt(visit)
    return page('fieldservice/tickets/CoordinadorTicketEdit', {
      ticket: shownTicket(ticket),
      ...choicesFor(LATER, ticket),
    })
  }),

  put(`${TICKETS}.update`, { path: `${ALL}/{ticket}`, permission: MAY.editTickets }, visit => {
    const ticket = ticketAt(visit)
    const sent = readTicket(LATER, ticket)
    // State and history entry are both worked out against the ticket as it was, before the change
    // is handed over for saving. The notice afterwards needs the same pair, new and old, to see
    // what differs.
    const estado = stateFor(sent, ticket)
    const next = changeFieldTicket(visit.user, ticket, { ...sent, estado }, whatChanged(ticket, sent))
    tellTechnician(visit.user, next, ticket)
    return leaveForm(`${TICKETS}.edit`, `${TICKETS}.show`, ticket).with({
      success: `Ticket ${ticket.numero_ticket} actualizado`,
    })
  }),

  get(
    'fieldservice.coordinador.puntos-servicio',
    { path: `${COORDINATOR}/puntos-servicio/{cliente}`, permission: MAY.editTickets },
    visit => {
      inOwnCompany(visit)
      const cliente_id = clients.findOrFail(visit.params.cliente).id
      // `actual` is the site the form holds now. Text that is no number becomes NaN, which equals
      // no site id, and then just the client's own active sites are offered.
      const actual = Number(visit.query.actual)
      // It may have gone to another client since the ticket was made.
      const wasHere = fieldTickets.first({ cliente_id, punto_servicio_id: actual }) !== undefined
      // A site that now belongs to someone else is added only if a ticket of this client already
      // has it, so asking for an arbitrary id does not reveal another client's site. `offered`
      // then keeps the current site even when it is retired.
      const points = servicePoints.where(
        point => point.cliente_id === cliente_id || (wasHere && point.id === actual),
      )
      return choicesOf(offered(points, actual))
    },
  ),
]
