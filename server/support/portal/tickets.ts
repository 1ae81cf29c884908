/*
 * Serves the pages where a signed-in portal customer lists, opens, reads, answers, rates and
 * reopens tickets, and sums those tickets up for the home. Each route that names a ticket goes
 * through the same ownership lookup first, then checks the ticket's state, and then writes through
 * the shared ticket records with the customer as the actor. Opening, answering and reopening send
 * a notice after the write; rating sends none. Tickets pass through customer-specific mappers on
 * their way to a page.
 */
import { fullName } from '@/lib/people'
import { estimateResponseTime, priorityOf, REQUEST_KINDS } from '@/support/model/estimate'
import { KIND_TITLES, labelOf } from '@/support/model/requestSteps'
import type { Visit } from '../../core/context'
import { filtered, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { file, integer, list, max, oneOf, optional, required, validate } from '../../core/validation'
import { tellOfCustomer } from '../tickets/notices'
import { answerTicket, changeTicket, keepFiles, openTicket, type Ticket, tickets } from '../tickets/records'
import { ticketForCustomer, ticketRowForCustomer } from '../tickets/shown'
import { checkedFiles, wordsFor } from '../tickets/ticketPage'
import { type PortalCustomer, section, sectionsOf } from './customers'

/**
 * Every write below passes this copy as its actor, so the `esCliente` mark travels along with the
 * customer's own fields.
 */
const author = (customer: PortalCustomer) => ({ ...customer, esCliente: true })

/**
 * Curried, so that one test serves both as a filter for `tickets.where` and as the check on a
 * single ticket in `asked`.
 */
const isOwn = (customer: PortalCustomer) => (ticket: Ticket) => ticket.usuario_cliente_id === customer.id

/**
 * Somebody else's ticket gets the same answer as one that doesn't exist, so the reply doesn't tell
 * that the number is taken. Handlers call this before they look at any input.
 */
function asked({ user, params }: Visit<PortalCustomer>): Saved<Ticket> {
  const ticket = tickets.find(params.ticket)
  if (!ticket || !isOwn(user)(ticket)) throw notFound()
  return ticket
}

/**
 * Shared by answering and reopening. It leaves `calificacion` alone: the old stars stay stored,
 * and `por_recalificar` is what lets the customer replace them later.
 */
const REOPENED = { estado: 'abierto', fecha_resolucion: null, por_recalificar: true }

/** "Nuevos" and the like; "todos" is no filter. */
const byState = (ticket: Ticket, estado: string) => estado === 'todos' || ticket.estado === estado

export default [
  get('soporte.cliente.tickets.index', section('tickets', 'tickets'), ({ user }) => {
    // Ownership narrows the list before search and filters run, so no query can reach another
    // customer's tickets.
    const rows = filtered(tickets.where(isOwn(user)), {
      search: ['numero_ticket', 'asunto'],
      filters: [{ estado: byState }],
      sort: '-updated_at',
    })
    // Only the rows are mapped for the customer; whatever else `linked` returns goes to the page
    // unchanged.
    const { data, ...place } = linked(rows)
    return page('support/portal/tickets/MisTickets', {
      tickets: { ...place, data: data.map(ticketRowForCustomer) },
      filters: sentFilters(),
    })
  }),

  get('soporte.cliente.tickets.create', section('tickets', 'tickets/nuevo'), () =>
    page('support/portal/tickets/TicketWizard'),
  ),

  post('soporte.cliente.tickets.store', section('tickets', 'tickets'), async ({ user }) => {
    // Only kind, subject and description are required. The code below has to cope with each of the
    // other answers being absent.
    const sent = validate(
      {
        tipo: [required, oneOf(...REQUEST_KINDS)],
        subtipo: [optional, max(100)],
        alcance: [optional, max(50)],
        urgencia: [optional, max(50)],
        licencia: [optional, max(100)],
        asunto: [required, max(255)],
        descripcion: [required, max(10_000)],
        audio: [optional, file],
        archivos: [optional, list],
        'archivos.*': [file],
      },
      { labels: { descripcion: 'descripción' } },
    )
    // The wizard's answers are kept as lines of text under the description. A description "No
    // abre" with only a kind chosen becomes "No abre", a blank line and "Tipo: …". Skipped answers
    // are falsy and get filtered out, while the blank line stands outside that filter and stays.
    const answers = [
      `Tipo: ${KIND_TITLES[sent.tipo]}`,
      sent.subtipo && `Sistema: ${labelOf('subtipo', sent.subtipo)}`,
      sent.licencia && `Licencia: ${labelOf('licencia', sent.licencia)}`,
      sent.alcance && `Afecta: ${labelOf('alcance', sent.alcance)}`,
      sent.urgencia && `Urgencia: ${labelOf('urgencia', sent.urgencia)}`,
    ]
    // Checked before the ticket is opened, so that a recording that fails the check leaves no
    // ticket behind.
    const spoken = checkedFiles(sent.audio ? [sent.audio] : [])
    // The customer never sends a priority: it follows from the response time estimated from kind,
    // scope and urgency.
    const ticket = await openTicket(author(user), {
      asunto: sent.asunto,
      descripcion: [sent.descripcion, '', ...answers.filter(Boolean)].join('\n'),
      prioridad: priorityOf(estimateResponseTime(sent.tipo, sent.alcance, sent.urgencia)),
      usuario_cliente_id: user.id,
      archivos: checkedFiles((sent.archivos ?? []) as File[]),
    })
    // The recording goes in a second step because `keepFiles` needs the ticket to exist, and
    // because it carries the voice mark that ordinary attachments go without.
    await keepFiles(author(user), ticket, spoken, { isVoice: true })
    // Comes after both awaits, so nobody hears of a ticket whose storing failed.
    tellOfCustomer(ticket, `${fullName(user)} abrió`)
    return redirect('soporte.cliente.tickets.show', { ticket: ticket.id }).with({
      success: `Recibimos tu solicitud: ticket #${ticket.numero_ticket}.`,
    })
  }),

  get('soporte.cliente.tickets.show', section('tickets', 'tickets/{ticket}'), visit =>
    page('support/portal/tickets/TicketView', { ticket: ticketForCustomer(asked(visit)) }),
  ),

  post('soporte.cliente.tickets.responder', section('tickets', 'tickets/{ticket}/responder'), async visit => {
    const ticket = asked(visit)
    // Only a closed ticket needs reopening by hand. A resolved one takes the answer and is
    // reopened by it below.
    if (ticket.estado === 'cerrado') throw refused('El ticket está cerrado: reábrelo para responder.')
    const { mensaje, archivos, audio } = validate({
      mensaje: [optional, max(10_000)],
      archivos: [optional, list],
      'archivos.*': [file],
      audio: [optional, file],
    })
    const files = checkedFiles((archivos ?? []) as File[])
    // Whoever is answered works on it again.
    const isAnswered = ['en_espera_cliente', 'resuelto'].includes(ticket.estado)
    // The text falls back in steps: what was typed, else "Nota de voz" if there is a recording,
    // else words made from the files. An empty message counts as none because of `||`.
    await answerTicket(
      author(visit.user),
      ticket,
      {
        mensaje: mensaje || (audio ? 'Nota de voz' : wordsFor(files)),
        archivos: files,
        audio: audio ? checkedFiles([audio])[0] : undefined,
      },
      // An agent may have moved it on while the files were being stored.
      isAnswered ? REOPENED : {},
    )
    tellOfCustomer(ticket, `${fullName(visit.user)} respondió`)
    return back().with({ success: 'Respuesta enviada.' })
  }),

  post('soporte.cliente.tickets.calificar', section('tickets', 'tickets/{ticket}/calificar'), visit => {
    const ticket = asked(visit)
    const { calificacion } = validate(
      { calificacion: [required, integer] },
      { labels: { calificacion: 'calificación' } },
    )
    // After a reopening, too, the customer has to wait until the ticket is resolved or closed
    // again.
    if (!['resuelto', 'cerrado'].includes(ticket.estado)) throw refused('El ticket todavía está abierto.')
    // With 2 stars stored, a second try is refused. Once the ticket has been reopened the flag is
    // set, and a new rating overwrites the 2.
    if (ticket.calificacion && !ticket.por_recalificar) throw refused('Ya calificaste este ticket.')
    // The rules above only ask for an integer, so the range is held here. A stored 0 would also
    // pass for "not rated" wherever the stars are tested for truthiness.
    if (calificacion < 1 || calificacion > 5) throw refused('Elige de 1 a 5 estrellas.')
    // The agent assigned at this moment is written down next to the stars, so a later handover
    // doesn't move them. Clearing `por_recalificar` shuts the rating until the next reopening.
    changeTicket(
      author(visit.user),
      ticket,
      { calificacion, agente_calificado_id: ticket.agente_asignado_id, por_recalificar: false },
      {
        accion: 'calificado',
        descripcion: `${fullName(visit.user)} calificó la atención con ${calificacion} de 5`,
        valor_nuevo: String(calificacion),
      },
    )
    return back().with({ success: '¡Gracias por tu calificación!' })
  }),

  post('soporte.cliente.tickets.reabrir', section('tickets', 'tickets/{ticket}/reabrir'), visit => {
    const ticket = asked(visit)
    // A resolved ticket is refused here as well; the customer reopens that one by answering it.
    if (ticket.estado !== 'cerrado') throw refused('El ticket no está cerrado.')
    changeTicket(author(visit.user), ticket, REOPENED, {
      accion: 'reabierto',
      descripcion: `${fullName(visit.user)} reabrió el ticket`,
      valor_anterior: 'Cerrado',
      valor_nuevo: 'Abierto',
    })
    tellOfCustomer(ticket, `${fullName(visit.user)} reabrió`)
    return back().with({ success: 'Reabrimos tu ticket.' })
  }),
]

/** What the home says of a customer's tickets; nothing to whoever may not see them. */
export function ticketSummary(customer: PortalCustomer) {
  // Without the section the list is empty, so the home gets zeros and no rows instead of an error.
  const own = sectionsOf(customer).includes('tickets') ? tickets.where(isOwn(customer)) : []
  const isDone = ({ estado }: Ticket) => estado === 'resuelto' || estado === 'cerrado'
  // `toSorted` works on a copy, which leaves the list from the records in its order. The moments
  // are compared as text, so they must share one format that sorts by time.
  const latest = own.toSorted((one, other) => other.updated_at.localeCompare(one.updated_at))
  // Whatever is neither resolved nor closed counts as open, a ticket that waits for the customer
  // included, so the two parts add up to the total.
  return {
    stats: {
      total: own.length,
      abiertos: own.filter(ticket => !isDone(ticket)).length,
      resueltos: own.filter(isDone).length,
    },
    ticketsRecientes: latest.slice(0, 5).map(ticketRowForCustomer),
  }
}
