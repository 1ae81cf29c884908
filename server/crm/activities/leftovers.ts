import { ACTIVITY_OWNERS, type ActivityOwner, OWNER_LINKS } from '@/crm/model/activities'
import { activities, contacts, deals, tasks } from '../records'
import { OWNERS } from './owners'

/**
 * Whoever deletes a company, a contact or a deal, on whatever screen: what was written about it goes along, its tasks
 * stay. Had they kept its id, their forms would send it back and be refused.
 */
for (const kind of Object.keys(OWNERS) as ActivityOwner[]) {
  const { field } = OWNER_LINKS[kind]
  OWNERS[kind].records.whenSaved(({ action, record: { id } }) => {
    if (action !== 'removed') return
    const own = { actividad_type: ACTIVITY_OWNERS[kind], actividad_id: id }
    for (const activity of activities.where(own)) activities.remove(activity.id)
    for (const task of tasks.where({ [field]: id })) tasks.update(task.id, { [field]: null })
  })
}

contacts.whenSaved(({ action, record: { id } }) => {
  if (action !== 'removed') return
  for (const deal of deals.where({ crm_contacto_id: id })) deals.update(deal.id, { crm_contacto_id: null })
})
