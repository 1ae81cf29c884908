/*
 * Closes a visit to a ticket, either by a coordinator at the desk or by the technician on site.
 * The two Desk objects hold what differs between them, and showForm and closeFrom build the
 * handlers for both. A closing finds the ticket, reads and stores what was sent, finds the ticket
 * again, and then writes the new state and the visit in one change before it tells people. A
 * technician whose ticket has since passed to someone else can still hand in a visit; that is the
 * late case, recognised by a hand.
 */
import type { ClosingMode } from '@/fieldservice/model/fieldVisit'
import { canBeClosed, isFinished } from '@/fieldservice/model/tickets'
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { fullName } from '@/lib/people'
import type { Visit } from '../../core/context'
import { madeAt } from '../../core/headers/madeAt'
import { sentPosition } from '../../core/headers/position'
import type { Saved } from '../../core/records'
import { forbidden, refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { users } from '../../core/staff'
import { storePrivate } from '../../core/storage'
import { formerHand, letGo, otherTechnician, visitor } from '../../servicedesk/visit/formerHands'
import { outlivesAccount } from '../../servicedesk/visit/lastVisits'
import { savedSignatures } from '../../servicedesk/visit/savedSignatures'
import { withLate } from '../../servicedesk/visit/visitOrder'
import { COORDINATOR, leaveForm, PANEL, ticketAt } from '../addresses'
import { hasOrHad } from '../ownWork'
import { MAY } from '../permissions'
import { changeFieldTicket, type FieldTicket, fieldTickets, shownTicket } from '../records'
import { tellCoordinator, tellTechnician } from '../tickets/notices'
import { type Closing, readClosing } from './readClosing'
import { issueReceipt } from './receipts'

type Desk = {
  mode: ClosingMode
  /** The ticket, for whoever may close it; with a hand that it has left, if the visit ended before. */
  find: (visit: Visit) => { ticket: Saved<FieldTicket>; hand?: ReturnType<typeof formerHand> }
  /** The same for the form, which may have to show what the server refused. */
  mayOpen: (visit: Visit, ticket: Saved<FieldTicket>) => boolean
  /**
   * Route names. leaveForm compares the path of form with the page that the user is on, and only
   * leads to show if they are the same.
   */
  form: string
  show: string
}

const ofAnother = ({ user }: Visit, ticket: Saved<FieldTicket>) =>
  `El ticket ${ticket.numero_ticket} está asignado a ${otherTechnician('fs_tickets', ticket, user, ticket.tecnico_id)}.`

/**
 * Each desk brings its own idea of open: canBeClosed for coordinators, not yet finished for
 * technicians.
 */
function openTicket(visit: Visit, isOpen: (ticket: FieldTicket) => boolean) {
  const ticket = ticketAt(visit)
  if (isOpen(ticket)) return ticket
  throw refused(`El ticket ${ticket.numero_ticket} ya está cerrado.`)
}

const AT_DESK: Desk = {
  mode: 'coordinador',
  find: visit => ({ ticket: openTicket(visit, canBeClosed) }),
  mayOpen: () => true,
  form: 'fieldservice.coordinador.cerrar-ticket',
  show: 'fieldservice.coordinador.tickets.show',
}

const ON_SITE: Desk = {
  mode: 'tecnico',
  find: visit => {
    const { user } = visit
    const found = ticketAt(visit)
    // Comes before the checks on the assigned technician and on the state, because a late visit
    // would fail them: the ticket may be with another technician or already closed. madeAt gives
    // the time of the visit that decides whether it counts as late.
    const hand = formerHand('fs_tickets', found, user, madeAt(visit, found))
    if (hand) return { ticket: found, hand }
    if (found.tecnico_id !== user.id) throw refused(ofAnother(visit, found))
    return { ticket: openTicket(visit, ticket => !isFinished(ticket)) }
  },
  // Doesn't look at the state of the ticket, so the form still opens for one that was closed
  // meanwhile.
  mayOpen: ({ user }, ticket) => hasOrHad(user, ticket),
  form: 'fieldservice.tecnico.cerrar-ticket',
  show: 'fieldservice.tecnico.ver-ticket',
}

const showForm =
  ({ mode, mayOpen }: Desk) =>
  (visit: Visit) => {
    const ticket = ticketAt(visit)
    if (!mayOpen(visit, ticket)) throw forbidden(ofAnother(visit, ticket))
    return page('fieldservice/closing/CerrarTicket', {
      ticket: shownTicket(ticket),
      modo: mode,
      firmaUsuario: savedSignatures.find(visit.user.id)?.url ?? null,
    })
  }

const STATE_AFTER = { exitoso: 'resuelto_exitoso', sin_exito: 'resuelto_sin_exito', en_espera: 'en_espera' }
const DONE = {
  exitoso: 'cerrado con éxito',
  sin_exito: 'cerrado sin éxito',
  en_espera: 'en espera: podrás volver a visitarlo',
}

/** In other hands only work that is done ends a ticket, also one that was given up meanwhile. */
function stateAfter(
  ticket: FieldTicket,
  result: keyof typeof STATE_AFTER,
  fecha_cierre: FieldServiceVisitRecord['fecha_cierre'],
  isLate: boolean,
): Partial<FieldTicket> {
  // Being resolved without success still counts as open here, so that a late success can overturn
  // it.
  const isOpen = !isFinished(ticket) || ticket.estado === STATE_AFTER.sin_exito
  // An empty result leaves the ticket as it is. A late sin_exito or en_espera ends here, and so
  // does a late exitoso on a ticket already resolved with success. A late exitoso on one in
  // resuelto_sin_exito goes on and makes it resuelto_exitoso.
  if (isLate && (result !== 'exitoso' || !isOpen)) return {}
  // A ticket that waits is not over, so it gets no closing date.
  return { estado: STATE_AFTER[result], ...(result !== 'en_espera' && { fecha_cierre }) }
}

const closeFrom = (desk: Desk) => async (visit: Visit) => {
  // Called for its refusals only: a request that can't close the ticket is turned away before its
  // files are read and stored.
  desk.find(visit)
  const closing = await readClosing()
  const files = await storeAll(closing)

  // Another request may have closed the visit while the photos were written.
  const { ticket, hand } = desk.find(visit)
  // Nothing awaits between the second find and changeFieldTicket, so no other request handled by
  // this process can change the ticket in between. An await added here would undo that.
  const ended = visitOf(visit, ticket, desk === ON_SITE, closing, files)
  // Only a successful visit gets a receipt. Its cue is kept on the visit as well as on the ticket.
  const cue = closing.result === 'exitoso' ? issueReceipt(ticket, ended) : undefined
  const state = stateAfter(ticket, closing.result, ended.fecha_cierre, hand !== undefined)
  const certified = { ...ended, ...(cue && { cue }) }
  const { historial_visitas: visits } = ticket
  // A visit that sets the state goes last in the history. One that leaves it alone, which happens
  // only to late visits, is placed by withLate instead.
  const next = changeFieldTicket(
    visit.user,
    ticket,
    {
      ...state,
      historial_visitas: state.estado ? [...visits, certified] : withLate(visits, certified),
      ...(cue && { cue }),
    },
    {
      accion: closing.result === 'en_espera' ? 'ticket_en_espera' : 'ticket_cerrado',
      descripcion: `Visita ${ended.numero_visita}: ${closing.reason ?? closing.notes ?? 'trabajo realizado'}`,
    },
  )
  // Coordinators write at the desk themselves, so only visits from the site are reported to them.
  if (desk === ON_SITE) tellCoordinator(ticket, ended)
  tellTechnician(visit.user, next, ticket)
  // Let go only after the visit is stored: if an earlier step throws, the hand is not given up and
  // the visit can be sent again.
  if (hand) letGo(hand)
  return leaveForm(desk.form, desk.show, ticket).with({
    success: hand
      ? `Tu visita al ticket ${ticket.numero_ticket} quedó registrada`
      : `Ticket ${ticket.numero_ticket} ${DONE[closing.result]}`,
  })
}

/**
 * Photos are stored at the same time, yet Promise.all keeps them in the order sent. If one fails,
 * the closing stops before any visit is written. A signature that wasn't given is stored as null.
 */
async function storeAll({ photos, signatures }: Closing) {
  const stored = (file: File | undefined) => (file ? storePrivate(file, 'visitas') : null)
  return {
    fotos: await Promise.all(photos.map(photo => storePrivate(photo, 'visitas'))),
    firmas: {
      firma_entrega: await stored(signatures.firma_entrega),
      firma_tecnico: await stored(signatures.firma_tecnico),
    },
  }
}

function visitOf(
  visit: Visit,
  ticket: Saved<FieldTicket>,
  /** Coordinators write down the visits of others. */
  isOwn: boolean,
  { result, reason, notes, devices, pickupAddress, person }: Closing,
  files: Pick<FieldServiceVisitRecord, 'fotos' | 'firmas'>,
): FieldServiceVisitRecord {
  // A visit noted at the desk counts as that of the assigned technician, or of the coordinator if
  // no such user is found. One from the site belongs to whoever sends it, even if the ticket has
  // another technician by now.
  const visitor = (!isOwn && users.find(ticket.tecnico_id)) || visit.user
  // The number follows from the history: with two visits noted, this is visit 3. Since the ticket
  // comes from the second find, a visit stored while the files were written is counted too.
  return {
    numero_visita: ticket.historial_visitas.length + 1,
    resultado: result,
    fecha_cierre: madeAt(visit, ticket),
    ...sentPosition(),
    tecnico_datos: { id: visitor.id, nombre: fullName(visitor) },
    ...(!isOwn && { anotada: true }),
    series: devices,
    direccion_retiro: pickupAddress,
    nombre_entrega: person.nombre,
    contacto_entrega: person.contacto,
    tipo_contacto: person.tipo,
    motivo_cierre: reason,
    observaciones: notes,
    ...files,
  }
}

export default [
  get(
    AT_DESK.form,
    { path: `${COORDINATOR}/tickets/{ticket}/cerrar`, permission: MAY.editTickets },
    showForm(AT_DESK),
  ),
  post(
    'fieldservice.coordinador.cerrar',
    { path: `${COORDINATOR}/tickets/{ticket}/cerrar`, permission: MAY.editTickets },
    closeFrom(AT_DESK),
  ),
  get(
    ON_SITE.form,
    { path: `${PANEL}/tickets/{ticket}/cerrar`, permission: MAY.work, guard: visitor },
    showForm(ON_SITE),
  ),
  outlivesAccount(
    post(
      'fieldservice.tecnico.cerrar-ticket.submit',
      { path: `${PANEL}/tickets/{ticket}/cerrar`, permission: MAY.work },
      closeFrom(ON_SITE),
    ),
    fieldTickets.name,
  ),
]
