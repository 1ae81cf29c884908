import type { CrmCompany } from '@/crm/model/companies'

/** All that customers see and change of their own company's record. */
export const PUBLIC_FIELDS = [
  'nombre_empresa',
  'nombre_legal',
  'rut',
  'giro',
  'direccion',
  'telefono',
  'email',
  'sitio_web',
  'contacto_facturacion',
] as const satisfies (keyof CrmCompany)[]

export type PublicCompany = Pick<CrmCompany, (typeof PUBLIC_FIELDS)[number]>
