import { call } from '@/lib/http'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { type ContactoWhatsAppStats, isAtLimit, NOTHING_SENT } from '@/servicedesk/model/templateSends'

export type TemplateContact = MerchantContactRecord & { whatsapp_stats: ContactoWhatsAppStats }

const AT_ONCE = 6

/** Runs so many pieces of work side by side as a browser has connections for, and no more. */
export async function sixAtATime<Item, Result>(
  items: readonly Item[],
  work: (item: Item) => Promise<Result>,
): Promise<Result[]> {
  const results: Result[] = []
  const waiting = items.entries()
  const worker = async () => {
    for (const [index, item] of waiting) results[index] = await work(item)
  }
  await Promise.all(Array.from({ length: AT_ONCE }, worker))
  return results
}

/** A Chilean mobile, with or without the country's code: nobody else gets templates. */
export const hasMobile = ({ telefono }: Pick<MerchantContactRecord, 'telefono'>) =>
  /^(56)?9\d{8}$/.test((telefono ?? '').replace(/\D/g, ''))

/** Whom an incident's templates can go to: its own people, then those of its merchant. */
export function contactsOf({ contactos = [], comercio }: Pick<IncidentRow, 'contactos' | 'comercio'>) {
  const known = new Set(contactos.map(({ id }) => id))
  const others = (comercio?.contactos ?? []).filter(({ id }) => !known.has(id))
  return [...contactos, ...others].filter(hasMobile)
}

/** Counters that don't arrive count as none. Whoever is at the limit comes last. */
export async function withCounters(
  incidenteId: number,
  contacts: MerchantContactRecord[],
  signal?: AbortSignal,
): Promise<TemplateContact[]> {
  const counted = await sixAtATime(contacts, async contact => {
    const address = route('qpl.incidentes.contactos.whatsapp-stats', { incidenteId, contactoId: contact.id })
    const whatsapp_stats = await call<ContactoWhatsAppStats>('GET', address, { signal }).catch(
      () => NOTHING_SENT,
    )
    return { ...contact, whatsapp_stats }
  })
  const isFull = ({ whatsapp_stats }: TemplateContact) => isAtLimit(whatsapp_stats)
  return [...counted.filter(contact => !isFull(contact)), ...counted.filter(isFull)]
}

export type SendDetail = { estado: string; contacto?: string | null; error?: string | null }

/** Who got nothing, by their place in the answer, else by name. If neither tells, nobody is written to again. */
export function failedContacts<Contact extends Pick<MerchantContactRecord, 'contacto'>>(
  sent: Contact[],
  details: SendDetail[],
): Contact[] {
  const isInOrder =
    details.length === sent.length &&
    details.every(({ contacto }, place) => contacto === sent[place]!.contacto)
  if (isInOrder) return sent.filter((_, place) => details[place]!.estado === 'fallido')
  const failed = new Set(details.filter(({ estado }) => estado === 'fallido').map(({ contacto }) => contacto))
  const isOnlyOne = ({ contacto }: Contact) => sent.filter(other => other.contacto === contacto).length === 1
  return sent.filter(contact => failed.has(contact.contacto) && isOnlyOne(contact))
}
