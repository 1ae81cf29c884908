import type { Location } from '@/servicedesk/model/incident'
import type { MerchantContactRecord, MerchantRecord } from '@/servicedesk/model/merchant'
import { collection } from '../../core/records'
import { required } from '../../core/validation'

export const merchants = collection<Omit<MerchantRecord, 'contactos'>>('qpl_comercios')
export const merchantContacts = collection<Omit<MerchantContactRecord, 'comercio'>>('qpl_contactos')

type Merchant = ReturnType<typeof merchants.findOrFail>

/** Lists of contacts and incidents ask for the merchant of every row. The records are one list until they change. */
const byCode = new WeakMap<readonly Merchant[], Map<string, Merchant>>()

export function merchantOf({ codigo_comercio }: { codigo_comercio?: string | null }): Merchant | undefined {
  const list = merchants.all()
  const known = byCode.get(list) ?? new Map(list.map(merchant => [merchant.codigo_comercio, merchant]))
  byCode.set(list, known)
  return codigo_comercio ? known.get(codigo_comercio) : undefined
}

/** Demands the code of one of the company's merchants. */
export const knownMerchant = [
  required,
  { read: (sent: unknown) => merchantOf({ codigo_comercio: String(sent) })?.codigo_comercio },
] as const

export const contactsOf = ({ codigo_comercio }: { codigo_comercio: string }) =>
  merchantContacts.where({ codigo_comercio })

/** What a new incident takes over from its merchant. */
export function copiedFrom(merchant: Omit<MerchantRecord, 'contactos'>): Location & {
  codigo_comercio: string
  nombre_fantasia: string
  razon_social?: string | null
  latitud?: number | null
  longitud?: number | null
} {
  const { codigo_comercio, nombre_fantasia, razon_social, latitud, longitud } = merchant
  const { dir_concat, region, comuna, ciudad } = merchant
  return {
    ...{ codigo_comercio, nombre_fantasia, razon_social, latitud, longitud },
    ...{ dir_concat, region, comuna, ciudad },
  }
}
