/*
 * Ties each kind of record that activities are written about to its collection and to the
 * permission that opens it. Routes that learn the kind only from the request ask for ANY_OWNER
 * first, then check the actual kind with mayOpen or openActivity.
 */
import { ACTIVITY_OWNERS, type ActivityOwner, type CrmActivity, OWNER_LINKS } from '@/crm/model/activities'
import { forbidden } from '../../core/refusals'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { activities, companies, contacts, deals } from '../records'

export const OWNERS = {
  empresa: { records: companies, permission: OWNER_LINKS.empresa.permission },
  contacto: { records: contacts, permission: OWNER_LINKS.contacto.permission },
  deal: { records: deals, permission: OWNER_LINKS.deal.permission },
} as const

const KINDS = Object.keys(OWNERS) as ActivityOwner[]
export const ANY_OWNER = KINDS.map(kind => OWNERS[kind].permission)

/**
 * The result is taken as found: a type outside ACTIVITY_OWNERS would give undefined, and looking
 * up its owner would throw.
 */
export const kindOf = (type: CrmActivity['actividad_type']) =>
  KINDS.find(kind => ACTIVITY_OWNERS[kind] === type)!

export const mayOpen = (user: StaffUser, kind: ActivityOwner) =>
  permissionsOf(user).includes(OWNERS[kind].permission)

/** An activity, for somebody who may open the record it was written about. */
export function openActivity(user: StaffUser, id: string | undefined) {
  const activity = activities.findOrFail(id)
  if (!mayOpen(user, kindOf(activity.actividad_type))) throw forbidden()
  return activity
}
