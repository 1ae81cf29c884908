/*
 * Builds the ordered list of people to contact at a merchant from its contacts and the incident's
 * confirmed phone.
 */
import { samePhone } from '@/lib/phones'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'

export type MerchantPerson = Pick<
  MerchantContactRecord,
  'contacto' | 'telefono' | 'whatsapp' | 'email' | 'cargo'
>

/** Whom to ask for at the merchant's: the confirmed contact first, then who can be called, then the others. */
export function merchantPeople(
  { contacto_validado, telefono_validado }: Pick<IncidentRecord, 'contacto_validado' | 'telefono_validado'>,
  contacts: MerchantContactRecord[],
): MerchantPerson[] {
  // `filter` makes a new array, so the sort leaves the caller's list untouched.
  const others = contacts
    .filter(({ validacion }) => validacion !== 'no_sirve')
    .sort((one, other) => Number(!one.telefono) - Number(!other.telefono))
  if (!telefono_validado) return others
  // Reusing the listed contact keeps its email and post, and lets the last line leave out the
  // duplicate.
  const known = others.find(({ telefono }) => samePhone(telefono, telefono_validado))
  const first = known ?? { contacto: contacto_validado || 'Contacto', telefono: telefono_validado }
  return [first, ...others.filter(contact => contact !== known)]
}
