/*
 * Keeps the company's WhatsApp profile and its blocked numbers, and tells whether a number is
 * among them. No number at all counts as not blocked.
 */
import { samePhone } from '@/lib/phones'
import { collection } from '../../core/records'

export type BusinessProfile = {
  id: number
  about?: string | null
  description?: string | null
  address?: string | null
  email?: string | null
  websites: string[]
  vertical?: string | null
  /**
   * Path within the storage; the page's route puts /storage/ before it.
   */
  photo?: string | null
}
export const businessProfiles = collection<BusinessProfile>('whatsapp_perfil', { defaults: { websites: [] } })

export type BlockedContact = { id: number; telefono: string; nombre?: string | null }
export const blockedContacts = collection<BlockedContact>('whatsapp_bloqueados')

/** What they write never arrives. */
export const isBlocked = (telefono: string | null | undefined) =>
  Boolean(telefono) && blockedContacts.first(one => samePhone(one.telefono, telefono)) !== undefined
