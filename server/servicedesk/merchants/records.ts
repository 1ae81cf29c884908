import type { Location } from '@/servicedesk/model/incident'
import type { MerchantContactRecord, MerchantRecord } from '@/servicedesk/model/merchant'
import { collection } from '../../core/records'
import { required } from '../../core/validation'
import { syncTable } from '../../offline/syncSources'
import { MAY } from '../permissions'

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

/** Phones know merchants and their people by shorter names. */
syncTable('qpl_comercios', {
  records: merchants,
  permission: [MAY.seeMerchants, MAY.seeIncidents, MAY.work],
  toRow: ({ id, codigo_comercio, nombre_fantasia, dir_concat, ...merchant }) => ({
    id,
    codigo: codigo_comercio,
    nombre: nombre_fantasia,
    razon_social: merchant.razon_social,
    rut: merchant.rut,
    direccion: dir_concat,
    comuna: merchant.comuna,
    latitud: merchant.latitud,
    longitud: merchant.longitud,
    segmento: merchant.categoria,
    activo: 1,
    updated_at: merchant.updated_at,
  }),
})

syncTable('qpl_contactos', {
  records: merchantContacts,
  permission: [MAY.seePeople, MAY.seeIncidents, MAY.work],
  toRow: ({ id, codigo_comercio, contacto, cargo, telefono, email, validacion, updated_at }) => ({
    id,
    comercio_id: merchantOf({ codigo_comercio })?.id ?? null,
    nombre: contacto,
    cargo,
    telefono,
    email,
    activo: validacion === 'no_sirve' ? 0 : 1,
    updated_at,
  }),
})
