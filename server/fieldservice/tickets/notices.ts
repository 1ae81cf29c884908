/*
 * Tells people about changes to a ticket they have a part in. For technicians it compares the
 * ticket with its state before and picks what matters to them; for the coordinator it sums up a
 * visit that was made. Both hand the finished text and a link to `notify`.
 */
import { isFinished } from '@/fieldservice/model/tickets'
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { shownMoment } from '../../core/days'
import { urlOf } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { notify } from '../../shell/notify'
import { placeOf } from '../addresses'
import { clients, type FieldTicket, servicePoints } from '../records'

type Named = Pick<FieldTicket, 'id' | 'tecnico_id' | 'estado' | 'fecha_agendada'>

/** On the road nobody looks through a list for what is new in it, or has gone to somebody else. */
export function tellTechnician(author: Pick<StaffUser, 'id'>, ticket: FieldTicket, before?: Named): void {
  const { numero_ticket, titulo, fecha_agendada, tecnico_id } = ticket
  const site = servicePoints.find(ticket.punto_servicio_id) ?? clients.find(ticket.cliente_id)
  const when = fecha_agendada ? shownMoment(fecha_agendada) : 'sin agendar'
  const tell = (usuario_id: number | null | undefined, what: string, url: string) => {
    // Nobody is told of their own doing, and a ticket without a technician has nobody to tell.
    if (!usuario_id || usuario_id === author.id) return
    const mensaje = `${numero_ticket} ${titulo}, ${site?.nombre ?? ''}: ${when}`
    notify({ usuario_id, tipo: 'asignacion', titulo: what, mensaje, url })
  }
  const own = urlOf('fieldservice.tecnico.ver-ticket', placeOf(ticket))
  // False or undefined for a new ticket as well as for one that was finished, so a reopened ticket
  // is announced below like a fresh assignment.
  const wasOpen = before && !isFinished(before)
  // The former technician gets a link to the own list, as the ticket itself now belongs to
  // somebody else.
  if (wasOpen && before.tecnico_id !== tecnico_id)
    tell(
      before.tecnico_id,
      'Ticket de terreno reasignado a otra persona',
      urlOf('fieldservice.tecnico.mis-incidentes', { empresa: placeOf(ticket).empresa }),
    )
  // Edits to a ticket that was finished already stay silent; only the step from open to finished
  // is told.
  if (isFinished(ticket)) {
    if (wasOpen) tell(tecnico_id, 'Ticket de terreno cerrado: ya no hay que ir', own)
    return
  }
  // At most one of these goes out. A ticket that changes hands and date together is just announced
  // as assigned, and its message names the new date anyway.
  if (!wasOpen || before.tecnico_id !== tecnico_id) tell(tecnico_id, 'Ticket de terreno asignado', own)
  else if (before.fecha_agendada !== fecha_agendada)
    tell(tecnico_id, `Visita de terreno ${fecha_agendada ? 'reagendada' : 'sin fecha'}`, own)
  else if (ticket.estado === 'en_espera' && before.estado !== 'en_espera')
    tell(tecnico_id, 'Ticket de terreno en espera', own)
}

const ENDINGS: Record<string, string> = {
  exitoso: 'cerrado con éxito',
  sin_exito: 'cerrado sin éxito',
  en_espera: 'quedó en espera',
}

/** Whoever sent a technician there decides how it goes on. */
export function tellCoordinator(ticket: FieldTicket, visit: FieldServiceVisitRecord): void {
  if (!ticket.coordinador_id) return
  // Empty texts are skipped like missing ones, so the message always ends with some outcome.
  const outcome = visit.motivo_cierre || visit.observaciones || 'trabajo realizado'
  notify({
    usuario_id: ticket.coordinador_id,
    tipo: 'ticket_cerrado',
    titulo: `${ticket.numero_ticket} ${ENDINGS[visit.resultado ?? ''] ?? 'visitado'}`,
    mensaje: `${visit.tecnico_datos?.nombre ?? ''}, ${ticket.titulo}: ${outcome}`,
    url: urlOf('fieldservice.coordinador.tickets.show', placeOf(ticket)),
  })
}
