/*
 * Shows one ticket to the coordinator and offers what can be done with it afterwards: reopening
 * it, issuing a new receipt for its last successful visit, and sending a visit's receipt again.
 * Each action loads the ticket through `ticketAt`, refuses with a message if the ticket is not in
 * a fit state, and otherwise returns to where the request came from.
 */
import { canBeReopened } from '@/fieldservice/model/tickets'
import { visitNumber } from '@/fieldservice/model/visits'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { technicians } from '../../core/staff'
import { removePrivate } from '../../core/storage'
import { COORDINATOR, ticketAt } from '../addresses'
import { type FieldReceipt, issueReceipt, sendReceipt } from '../closing/receipts'
import { MAY } from '../permissions'
import { changeFieldTicket, servicePoints, shownTicket } from '../records'
import { templateInUse } from '../workOrders/templates'
import { answersOf } from './answers'
import { tellTechnician } from './notices'

const ONE = `${COORDINATOR}/tickets/{ticket}`

export default [
  get('fieldservice.coordinador.tickets.show', { path: ONE, permission: MAY.seeTickets }, visit => {
    const ticket = ticketAt(visit)
    return page('fieldservice/tickets/CoordinadorTicketShow', {
      ticket: shownTicket(ticket),
      respuestas: answersOf(ticket),
      tieneOrdenTrabajo: templateInUse(ticket.servicio_id) !== undefined,
    })
  }),

  post('fieldservice.coordinador.reabrir', { path: `${ONE}/reabrir`, permission: MAY.editTickets }, visit => {
    const ticket = ticketAt(visit)
    if (!canBeReopened(ticket)) throw refused(`El ticket ${ticket.numero_ticket} no se puede reabrir.`)
    // Its site may have another client by now, for whom the work goes on.
    const cliente_id = servicePoints.find(ticket.punto_servicio_id)?.cliente_id ?? ticket.cliente_id
    // Its technician may have left the company: somebody has to give it to another one.
    const tecnico_id = technicians().find(({ id }) => id === ticket.tecnico_id)?.id ?? null
    // Without an available technician the ticket goes back to 'pendiente' with an empty
    // `tecnico_id`, so state and technician agree. The closing date is cleared, while the visits
    // made so far stay in the history.
    const next = changeFieldTicket(
      visit.user,
      ticket,
      { estado: tecnico_id ? 'asignado' : 'pendiente', tecnico_id, fecha_cierre: null, cliente_id },
      { accion: 'ticket_reabierto', descripcion: 'Vuelve a los trabajos por hacer' },
    )
    // The old ticket was finished, which makes the notice treat this as a new assignment, even for
    // the same technician.
    tellTechnician(visit.user, next, ticket)
    return back().with({ success: `Ticket ${ticket.numero_ticket} reabierto` })
  }),

  post(
    'fieldservice.coordinador.regenerar-cue',
    { path: `${ONE}/cue`, permission: MAY.editTickets },
    visit => {
      const ticket = ticketAt(visit)
      const visits = ticket.historial_visitas
      // The search runs from the end, so with results exitoso, sin_exito, exitoso it yields index
      // 2. With no success it yields -1, `visits[-1]` is undefined, and the request is refused
      // below.
      const place = visits.findLastIndex(({ resultado }) => resultado === 'exitoso')
      const last = visits[place]
      if (!last) throw refused('Este ticket no tiene una visita exitosa que certificar.')
      // The new receipt is made before the old PDF is removed, so if issuing throws, the former
      // one is still there.
      const cue = issueReceipt(ticket, last)
      const { pdf_path: former } = (last.cue ?? {}) as Partial<FieldReceipt>
      if (former) removePrivate(former)
      // The receipt is held in two places, on the ticket and on its visit, and both must change
      // together. `with` returns a new array, so the history being replaced is not altered.
      changeFieldTicket(
        visit.user,
        ticket,
        { cue, historial_visitas: visits.with(place, { ...last, cue }) },
        { accion: 'cue_regenerado', descripcion: `El comprobante nuevo es ${cue.numero_cue}` },
      )
      return back().with({ success: `CUE ${cue.numero_cue} generado` })
    },
  ),

  post(
    'fieldservice.coordinador.reenviar-cue',
    { path: `${ONE}/cue/{numeroVisita}`, permission: MAY.editTickets },
    visit => {
      const ticket = ticketAt(visit)
      const wanted = Number(visit.params.numeroVisita)
      // The address carries the visit's number, not its index, so the match goes through
      // `visitNumber`. Text that is no number becomes NaN and finds no visit.
      const asked = ticket.historial_visitas.find((past, index) => visitNumber(past, index) === wanted)
      const number = asked?.cue?.numero_cue
      if (!asked || !number) throw refused('Esta visita no tiene un comprobante que enviar.')
      // A falsy result is reported as a missing contact, so the success message below appears only
      // after `sendReceipt` has agreed.
      if (!sendReceipt(ticket, asked, { ...asked.cue, numero_cue: number })) {
        throw refused('No hay un contacto a quien enviar el comprobante.')
      }
      return back().with({ success: `CUE ${number} enviado a ${asked.contacto_entrega}` })
    },
  ),
]
