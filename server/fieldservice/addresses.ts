import { currentTenant, type Visit } from '../core/context'
import { notFound } from '../core/refusals'
import { back, redirect } from '../core/replies'
import { urlOf } from '../core/routes'
import { type FieldTicket, fieldTickets } from './records'

export const COORDINATOR = '/fieldservice/{empresa}/coordinador'
export const PANEL = '/fieldservice/{empresa}/mi-panel'

type Asked = Pick<Visit, 'params'>

/** The address names the company whose records it means; nobody reads those of another one. */
export function inOwnCompany({ params }: Asked): void {
  if (Number(params.empresa) !== currentTenant()) throw notFound()
}

export function ticketAt(visit: Asked) {
  inOwnCompany(visit)
  return fieldTickets.findOrFail(visit.params.ticket)
}

export const placeOf = ({ id }: Pick<FieldTicket, 'id'>) => ({ empresa: currentTenant(), ticket: id })

/** Whoever sent a form goes on to its ticket. What waited on a device leaves its user where they are by now. */
export function leaveForm(form: string, page: string, ticket: Pick<FieldTicket, 'id'>) {
  const origin = back()
  const [formPath] = urlOf(form, placeOf(ticket)).split('?')
  return origin.url.split('?')[0] === formPath ? redirect(page, placeOf(ticket)) : origin
}
