/*
 * Decides on the device whether a ticket belongs in a filtered list, by state, by day and by
 * search words. The three conditions must all hold, and an empty one lets everything through.
 */
import { type FieldServiceTicketRecord, isFinished } from '@/fieldservice/model/tickets'
import { placeName, streetOf } from '@/fieldservice/technician/ticketTexts'
import { dayOf, toDate } from '@/lib/format'
import { plainText } from '@/lib/plainText'
import { type DayFilter, fitsDay } from '@/shell/visits/dayFilter'

type TicketFilters = { search: string; estado: string; filtro: DayFilter | '' }

/** As the server would choose, for when it can't be asked. */
export function fitsFilters(
  ticket: FieldServiceTicketRecord,
  { search, estado, filtro }: TicketFilters,
  today = new Date(),
): boolean {
  if (estado && ticket.estado !== estado) return false
  const agreed = toDate(ticket.fecha_agendada)
  // Any day filter leaves out finished tickets, whatever their date.
  if (filtro && (isFinished(ticket) || !fitsDay(agreed ? dayOf(agreed) : undefined, filtro, today)))
    return false
  const { numero_ticket, titulo, cliente } = ticket
  const text = plainText(
    [numero_ticket, titulo, cliente?.nombre, placeName(ticket), streetOf(ticket)].join(' '),
  )
  // Words may match in any order and across fields, so "faro 12" finds a client "Faro" with ticket
  // number 120.
  return plainText(search)
    .split(/\s+/)
    .every(word => text.includes(word))
}
