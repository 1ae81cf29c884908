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
  else if (isFinished(now) && !isFinished(before))
    news.push(`Quedó como: ${pageStates.term(now.estado).label}.`)
  else if (!isFinished(now) && isFinished(before)) news.push('El ticket se reabrió.')
  if (now.fecha_agendada && !isFinished(now) && now.fecha_agendada !== before?.fecha_agendada)
    news.push(`La visita está agendada para el ${shownMoment(now.fecha_agendada)}.`)
  return news
}

/** To the people of its site, unless mails are switched off for them. */
fieldTickets.afterWrite(({ action, record, before }) => {
  if (action === 'removed' || !record.punto_servicio_id) return
  const wasHere = before?.punto_servicio_id === record.punto_servicio_id
  const news = newsOf(record, wasHere ? before : undefined)
  if (news.length === 0) return
  const link = `${ownAddress()}${urlOf('fieldservice.portal.tickets.show', { ticket: record.id })}`
  const readers = fieldPortalPeople
    .where({ punto_servicio_id: record.punto_servicio_id, activo: true, notificaciones_email: true })
    .filter(person => sectionsOf(person).includes('tickets'))
  for (const { email, nombre } of readers)
    sendMail(
      email,
      `Ticket ${record.numero_ticket}: ${record.titulo}`,
      `Hola ${nombre}:\n${news.join('\n')}\n\nVer el ticket: ${link}`,
    )
})
