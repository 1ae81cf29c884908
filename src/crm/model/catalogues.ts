import type { CUSTOM_KINDS } from '@/shell/customFields/customField'

type Text = string | null

/** An entry of one of the lists that each company keeps for its CRM. */
type CrmCatalogueEntry = {
  id: number
  nombre: string
  color: string
  descripcion?: Text
  es_predeterminado: boolean
}

/** Contacts and companies store the `slug`, which stays when the entry is renamed. */
type SluggedEntry = CrmCatalogueEntry & { slug: string }

export type CrmContactoEtapa = SluggedEntry & { sub_etapas_count?: number }
export type CrmContactoSubEtapa = SluggedEntry & { etapa_id: number }
export type CrmContactoTipo = SluggedEntry
export type CrmRolDecision = SluggedEntry
export type EmpresaCatalogoItem = CrmCatalogueEntry & {
  /** Of sizes: "1-50". */
  rango_empleados?: Text
}
/** The five that every company has keep their keys: `companyStates` of `companies.ts`. */
export type CompanyStateEntry = EmpresaCatalogoItem & { slug: string }

/** A field that the company added to its contacts. */
export type CrmCampoCustom = {
  id: number
  nombre: string
  tipo: (typeof CUSTOM_KINDS)[number]['value']
  opciones: string[]
  es_requerido: boolean
  placeholder?: Text
}

/** The contact fields that a company may rename, as they are called without that. */
export const CAMPO_LABELS = {
  etapa: 'Etapa',
  sub_etapa: 'Sub-Etapa',
  tipo_contacto: 'Tipo de Contacto',
  rol_decision: 'Rol en Decisión',
} as const
export type CampoKey = keyof typeof CAMPO_LABELS
export type CampoLabels = Partial<Record<CampoKey, string>>

export const campoLabel = (labels: CampoLabels | undefined, key: CampoKey) =>
  labels?.[key] || CAMPO_LABELS[key]
