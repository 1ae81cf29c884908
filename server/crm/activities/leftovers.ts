import { ACTIVITY_OWNERS, type ActivityOwner, OWNER_LINKS } from '@/crm/model/activities'
import { allCollections, type Collection } from '../../core/records'
import { purchases } from '../contacts/records'
import { LINKS, type Linked, relink, UNTOLD } from '../links'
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

/** They only tell what once happened, and nobody edits them: the id does no harm there. */
const REMEMBERED = [...UNTOLD, 'campana_destinatarios']

/** Projects, invoices, conversations and portal accounts name contacts and deals too, each in its own area. */
function forget(fields: readonly string[], id: number) {
  for (const collection of allCollections() as unknown as Collection<Linked>[]) {
    if (REMEMBERED.includes(collection.name)) continue
    for (const record of collection.where(record => fields.some(field => record[field] === id))) {
      const dead = fields.filter(field => record[field] === id).map(field => [field, null])
      relink(collection, record, Object.fromEntries(dead))
    }
  }
}

contacts.whenSaved(({ action, record: { id } }) => {
  if (action !== 'removed') return
  for (const purchase of purchases.where({ crm_contacto_id: id })) purchases.remove(purchase.id)
  forget(LINKS.contacto, id)
})

deals.whenSaved(({ action, record: { id } }) => {
  if (action === 'removed') forget(LINKS.deal, id)
})
