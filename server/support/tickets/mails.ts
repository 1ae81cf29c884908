import { ownAddress } from '../../core/address'
import { sendMail } from '../../core/outbox'
import { urlOf } from '../../core/routes'
import { customerOf, numbering, type Ticket } from './records'

/** As the company set it for all mails of its support desk. */
function sender(): string | undefined {
  const { email_remitente: email, nombre_remitente: name } = numbering()
  return email ? [name, `<${email}>`].filter(Boolean).join(' ') : name || undefined
}

type Mail = { subject: string; text: string; link: string }

/** Ends with the way to what it is about. */
export const mailCustomer = (to: string, { subject, text, link }: Mail) =>
  sendMail(to, subject, `${text}\n\n${link}`, sender())

/** To whoever asked, and to the copies. */
export function mailAbout(ticket: Ticket, text: string): void {
  const subject = `Ticket #${ticket.numero_ticket}: ${ticket.asunto}`
  const link = `Ver el ticket: ${ownAddress()}${urlOf('soporte.cliente.tickets.show', { ticket: ticket.id })}`
  const to = [customerOf(ticket)?.email ?? [], ticket.cc_emails].flat()
  for (const address of new Set(to)) mailCustomer(address, { subject, text, link })
}
