/*
 * Gives the shape of a company and the words and tones that show its two states. The values are
 * masculine but the labels agree with "empresa", so `Activo` reads "Activa": compare values, never
 * labels.
 */
import { defineVocabulary } from '@/ui/vocabulary'

type CompanyState = 'Activo' | 'Inactivo'

/** A company that works with the platform. Company 1 runs it. */
export type Company = {
  id: number
  nombre_empresa: string
  razon_social?: string | null
  ruc_empresa?: string | null
  telefono_empresa?: string | null
  email_empresa?: string | null
  direccion_empresa?: string | null
  id_pais?: number | null
  id_region?: number | null
  id_ciudad?: number | null
  sitio_web?: string | null
  logo_empresa?: string | null
  estado_empresa: CompanyState
}

export const companyStates = defineVocabulary<CompanyState>({
  Activo: { label: 'Activa', tone: 'success' },
  Inactivo: { label: 'Inactiva', tone: 'neutral' },
})
