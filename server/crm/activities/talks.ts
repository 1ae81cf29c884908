import type { CrmActivity } from '@/crm/model/activities'
import { collection } from '../../core/records'
import { activities, contacts, deals } from '../records'
import { kindOf } from './owners'

const TALKS = ['llamada', 'email', 'whatsapp']

/** When a person had been spoken to before each of these activities. */
const formerTalks = collection<{ id: number; antes: string | null }>('crm_contactos_previos')

/** Whom an activity speaks to: a contact, or that of a deal. */
function talkedTo({ tipo, actividad_type, actividad_id }: CrmActivity) {
  if (!TALKS.includes(tipo)) return undefined
  const kind = kindOf(actividad_type)
  if (kind === 'deal') return contacts.find(deals.find(actividad_id)?.crm_contacto_id)
  return kind === 'contacto' ? contacts.find(actividad_id) : undefined
}

/** The days without contact follow what is noted, and what turns out to have been noted by mistake. */
activities.whenSaved(({ action, record }) => {
  const person = talkedTo(record)
  if (!person || action === 'updated') return
  const { id, created_at } = record
  if (action === 'created') {
    formerTalks.create({ id, antes: person.ultimo_contacto_at ?? null })
    contacts.update(person.id, { ultimo_contacto_at: created_at })
    return
  }
  const own = formerTalks.find(id)
  if (!own) return
  for (const later of formerTalks.where({ antes: created_at }))
    formerTalks.update(later.id, { antes: own.antes })
  if (person.ultimo_contacto_at === created_at) contacts.update(person.id, { ultimo_contacto_at: own.antes })
  formerTalks.remove(id)
})
