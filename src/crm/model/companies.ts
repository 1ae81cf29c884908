import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** A customer of the company, or one that may become a customer. */
export type CrmCompany = {
  id: number
  nombre_empresa: string
  nombre_legal?: Text
  /** As it was written: each country has its own form. */
  rut?: Text
  giro?: Text
  industria?: Text
  tamaño?: Text
  /** A key of `companyStates`, or a state that the company added. */
  estado?: Text
  origen?: Text
  id_pais?: number | null
  id_ciudad?: number | null
  ciudad_texto?: Text
  comuna?: Text
  direccion?: Text
  sitio_web?: Text
  telefono?: Text
  email?: Text
  logo?: Text
  habilitado: boolean
  contacto_facturacion?: Text
  /** What an invoice of its country asks for, by field name. */
  datos_fiscales_custom?: Record<string, string> | null
  created_at: string
}

export const companyStates = defineVocabulary({
  lead: { label: 'Lead', tone: 'info' },
  prospecto: { label: 'Prospecto', tone: 'warning' },
  cliente: { label: 'Cliente', tone: 'success' },
  inactivo: { label: 'Inactivo', tone: 'neutral' },
  otro: { label: 'Otro', tone: 'primary' },
})

/** A company without a state counts as a lead. */
export const companyState = ({ estado }: Pick<CrmCompany, 'estado'>) => estado || 'lead'

export const companySizes = defineVocabulary({
  pequeña: { label: 'Pequeña', tone: 'neutral' },
  mediana: { label: 'Mediana', tone: 'neutral' },
  grande: { label: 'Grande', tone: 'neutral' },
})
