/*
 * Works out which deal and contact to name beside an activity in a record's timeline. The result
 * holds at most one of each, the deal first, and is empty for the record's own activities.
 */
import type { ActivityOwner, TimelineActivity } from '@/crm/model/activities'
import { fullName } from '@/lib/people'

export type Origin = { kind: 'deal' | 'contacto'; name: string }
type Owner = { kind: ActivityOwner; type: string; id: number }

/** Where an activity comes from, when a timeline shows it although it was written about another record. */
export function originsOf(activity: TimelineActivity, owner: Owner): Origin[] {
  const { actividad_type, actividad_id, crm_deal, crm_contacto } = activity
  // Type and id must both match, since a deal 5 and a company 5 are different records.
  if (actividad_type === owner.type && actividad_id === owner.id) return []
  const isOfContact = actividad_type.includes('CrmContacto')
  const showsContact = owner.kind === 'empresa' || (owner.kind === 'deal' && isOfContact)
  return [
    ...(crm_deal && owner.kind !== 'deal' ? [{ kind: 'deal' as const, name: crm_deal.titulo }] : []),
    ...(crm_contacto && showsContact ? [{ kind: 'contacto' as const, name: fullName(crm_contacto) }] : []),
  ]
}
