import { account } from '../../core/guards'
import { takeAddress } from '../../core/intended'
import { urlOf } from '../../core/routes'
import { renewSession, type Session } from '../../core/sessions'
import type { StaffUser } from '../../core/staff'

/** Signs someone in and gives the address that the visitor asked for before having to. */
export function enter(session: Session, user: StaffUser, remember = false): string {
  const intended = takeAddress(session, account.entrance, user.id)
  renewSession(session, user.id, remember)
  return intended ?? urlOf('dashboard')
}
