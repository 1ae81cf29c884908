import { permissionsOf, type StaffUser } from '../core/staff'
import { hadOnce } from '../servicedesk/visit/formerHands'
import { MAY } from './permissions'
import type { FieldTicket } from './records'

/** Whoever follows the tickets of all sees every one; the others see their own alone. */
export const followsAll = (user: StaffUser) => permissionsOf(user).includes(MAY.seeTickets)

/** Given to this person, or visited by them. */
export const isOwnOf =
  ({ id }: StaffUser) =>
  ({ tecnico_id, historial_visitas }: FieldTicket): boolean =>
    tecnico_id === id || historial_visitas.some(({ tecnico_datos }) => tecnico_datos?.id === id)

/** Also somebody from whom it was taken, whose last visit may have to be corrected. */
export const hasOrHad = (user: StaffUser, ticket: FieldTicket): boolean =>
  isOwnOf(user)(ticket) || hadOnce('fs_tickets', ticket, user)

/** Who reads a ticket, its files and its news. */
export const mayRead = (user: StaffUser, ticket: FieldTicket): boolean =>
  followsAll(user) || hasOrHad(user, ticket)
