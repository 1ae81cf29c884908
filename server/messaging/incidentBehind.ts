import { chatNumber } from '@/lib/phones'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import type { Saved } from '../core/records'
import { type Incident, incidents } from '../servicedesk/incidents/records'
import { merchantContacts } from '../servicedesk/merchants/records'

type Open = {
  contacts: ReturnType<typeof merchantContacts.all>
  byNumber: Map<string, Saved<Incident>>
}
const known = new WeakMap<readonly Incident[], Open>()

/** The latest open incident of each number's merchant. Lists ask for many: they are found once after each write. */
function openIncidents(): Open['byNumber'] {
  const all = incidents.all()
  const contacts = merchantContacts.all()
  const before = known.get(all)
  if (before?.contacts === contacts) return before.byNumber
  const latest = new Map<string, Saved<Incident>>()
  for (const one of all) {
    const other = latest.get(one.codigo_comercio)
    if (!countsAsClosed(one.estado) && (!other || other.created_at <= one.created_at))
      latest.set(one.codigo_comercio, one)
  }
  const byNumber: Open['byNumber'] = new Map()
  for (const { codigo_comercio, telefono, whatsapp } of contacts) {
    const incident = latest.get(codigo_comercio)
    if (!incident) continue
    for (const phone of [telefono, whatsapp]) {
      const number = chatNumber(phone ?? '')
      const other = byNumber.get(number)
      if (number && (!other || other.created_at < incident.created_at)) byNumber.set(number, incident)
    }
  }
  known.set(all, { contacts, byNumber })
  return byNumber
}

type Conversation = { telefono?: string | null; qpl_incidente_id?: number | null }

/** What a merchant writes about: the conversation's own incident, or the one that was opened after it was closed. */
export function incidentBehind({ telefono, qpl_incidente_id }: Conversation): Incident | undefined {
  const own = incidents.find(qpl_incidente_id)
  if (own && !countsAsClosed(own.estado)) return own
  const next = openIncidents().get(chatNumber(telefono ?? ''))
  return next && (!own || own.created_at < next.created_at) ? next : own
}
