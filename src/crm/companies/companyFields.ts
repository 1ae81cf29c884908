/*
 * Converts a company between its stored shape and the one its forms edit. companyFields fills
 * every field, so inputs have a value from the start, and sentCompany strips what the server
 * shouldn't get before a write.
 */
import type { CrmCompany } from '@/crm/model/companies'

/** What the forms of a company edit. */
export type CompanyFields = {
  nombre_empresa: string
  nombre_legal: string
  rut: string
  giro: string
  industria: string
  tamaño: string
  estado: string
  origen: string
  id_pais: number | null
  /** Only leads to the city. */
  id_region: number | null
  /**
   * Ids use null for "none chosen", where the text fields use an empty string.
   */
  id_ciudad: number | null
  ciudad_texto: string
  comuna: string
  direccion: string
  sitio_web: string
  telefono: string
  email: string
  contacto_facturacion: string
  habilitado: boolean
  /** A newly chosen one. */
  logo: File | null
}

export type EditedCompany = CrmCompany & { id_region?: number | null }

/**
 * Called without a company it gives the defaults of a new one. An empty state also becomes "lead",
 * but habilitado falls back only when missing, so a stored false stays false. The logo starts as
 * null even if one is stored.
 */
export const companyFields = (company: Partial<EditedCompany> = {}): CompanyFields => ({
  nombre_empresa: company.nombre_empresa ?? '',
  nombre_legal: company.nombre_legal ?? '',
  rut: company.rut ?? '',
  giro: company.giro ?? '',
  industria: company.industria ?? '',
  tamaño: company.tamaño ?? '',
  estado: company.estado || 'lead',
  origen: company.origen ?? '',
  id_pais: company.id_pais ?? null,
  id_region: company.id_region ?? null,
  id_ciudad: company.id_ciudad ?? null,
  ciudad_texto: company.ciudad_texto ?? '',
  comuna: company.comuna ?? '',
  direccion: company.direccion ?? '',
  sitio_web: company.sitio_web ?? '',
  telefono: company.telefono ?? '',
  email: company.email ?? '',
  contacto_facturacion: company.contacto_facturacion ?? '',
  habilitado: company.habilitado ?? true,
  logo: null,
})

/** What goes out: a company that keeps its logo sends none. */
export function sentCompany({ id_region: _, logo, ...rest }: CompanyFields) {
  // Spreading null adds nothing, so without a new file the logo key is absent, not null.
  return { ...rest, ...(logo && { logo }) }
}
