/*
 * Mails the people of a service point when a ticket of theirs changes in a way they care about. A
 * listener on ticket writes compares the record with its former state, tells the old site if an
 * open ticket has left it, then gathers news for the present site. A write without news sends
 * nothing.
 */
import { isFinished } from '@/fieldservice/model/tickets'
import { pageStates } from '@/fieldservice/portal/tickets/portalTicket'
import { ownAddress } from '../../core/address'
import { shownMoment } from '../../core/days'
import { sendMail } from '../../core/outbox'
import { urlOf } from '../../core/routes'
import { type FieldTicket, fieldTickets } from '../records'
import { fieldPortalPeople, sectionsOf } from './customers'

/** What a customer wants to know of a ticket without looking for it. */
function newsOf(now: FieldTicket, before?: FieldTicket): string[] {
  const news: string[] = []
  if (!before) news.push('Registramos este ticket para tu local.')
  else if (isFinished(now) && now.estado !== before.estado)
    news.push(`Quedó como: ${pageStates.term(now.estado).label}.`)
  else if (!isFinished(now) && isFinished(before)) news.push('El ticket se reabrió.')
  // For a new ticket the former date is undefined, so even an empty date gets in here; it adds
  // nothing, as each branch needs a date to name.
  if (!isFinished(now) && now.fecha_agendada !== before?.fecha_agendada) {
    if (now.fecha_agendada) news.push(`La visita está agendada para el ${shownMoment(now.fecha_agendada)}.`)
    // Somebody would wait for it at the door.
    else if (before?.fecha_agendada)
      news.push(`La visita del ${shownMoment(before.fecha_agendada)} ya no está agendada.`)
  }
  return news
}

/** To the people of a site, unless mails are switched off for them. */
function tell(punto_servicio_id: number, { numero_ticket, titulo }: FieldTicket, lines: string[]) {
  const readers = fieldPortalPeople
    .where({ punto_servicio_id, activo: true, notificaciones_email: true })
    .filter(person => sectionsOf(person).includes('tickets'))
  for (const { email, nombre } of readers)
    sendMail(email, `Ticket ${numero_ticket}: ${titulo}`, `Hola ${nombre}:\n${lines.join('\n')}`)
}

fieldTickets.afterWrite(({ action, record, before }) => {
  const site = record.punto_servicio_id
  const wasHere = before?.punto_servicio_id === site
  if (before?.punto_servicio_id && !wasHere && !isFinished(before))
    tell(before.punto_servicio_id, before, ['Este ticket ya no es de tu local: no esperes su visita.'])
  if (action === 'removed' || !site) return
  // A site that has just received the ticket gets no former state, so it reads as new there: moved
  // from site 3 to 5, site 3 hears that it left and 5 that it was registered.
  const news = newsOf(record, wasHere ? before : undefined)
  if (news.length === 0) return
  const link = `${ownAddress()}${urlOf('fieldservice.portal.tickets.show', { ticket: record.id })}`
  tell(site, record, [...news, '', `Ver el ticket: ${link}`])
})
