import { chatNumber } from '@/lib/phones'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import type { Collection, Saved, Stored } from '../core/records'
import { contacts } from '../crm/records'
import { type Incident, incidents } from '../servicedesk/incidents/records'
import { merchantContacts } from '../servicedesk/merchants/records'

type Phones = { telefono?: string | null; whatsapp?: string | null }

/** Sorts records by a key once after each write: lists ask for many. */
export function sortedBy<T extends Stored>(records: Collection<T>, keysOf: (record: Saved<T>) => string[]) {
  const known = new WeakMap<readonly Saved<T>[], Map<string, Saved<T>[]>>()
  return (key: string): readonly Saved<T>[] => {
    const all = records.all()
    let sorted = known.get(all)
    if (!sorted) {
      sorted = new Map()
      for (const record of all)
        for (const key of new Set(keysOf(record))) sorted.set(key, [...(sorted.get(key) ?? []), record])
      known.set(all, sorted)
    }
    return sorted.get(key) ?? []
  }
}

export const numbersOf = ({ telefono, whatsapp }: Phones) =>
  [telefono, whatsapp].flatMap(phone => chatNumber(phone ?? '') || [])

const peopleAt = sortedBy(merchantContacts, numbersOf)
const customersAt = sortedBy(contacts, numbersOf)
const openAt = sortedBy(incidents, one => (countsAsClosed(one.estado) ? [] : [one.codigo_comercio]))

/** A merchant's people by their number, in whichever form it is written. */
export const merchantPeopleAt = (phone: string | null | undefined) => peopleAt(chatNumber(phone ?? ''))

type Conversation = {
  telefono?: string | null
  qpl_incidente_id?: number | null
  crm_contacto_id?: number | null
}

/** What a merchant writes about: the conversation's own incident, or the one that was opened after it was closed. */
export function incidentBehind({ telefono, qpl_incidente_id }: Conversation): Incident | undefined {
  const own = incidents.find(qpl_incidente_id)
  if (own && !countsAsClosed(own.estado)) return own
  const [next] = merchantPeopleAt(telefono)
    .flatMap(({ codigo_comercio }) => openAt(codigo_comercio))
    .sort((one, other) => other.created_at.localeCompare(one.created_at))
  return next && (!own || own.created_at < next.created_at) ? next : own
}

/** The CRM's contact who writes: the one that was made here, or whoever has this number there. */
export const contactBehind = ({ telefono, crm_contacto_id }: Conversation) =>
  contacts.find(crm_contacto_id) ?? customersAt(chatNumber(telefono ?? ''))[0]
