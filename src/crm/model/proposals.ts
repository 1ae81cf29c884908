import { defineVocabulary } from '@/ui/vocabulary'

/** The document that sales people send for a deal. */
export type Proposal = {
  id: number
  numero_propuesta: string
  crm_deal_id: number
  /** Where the deal went to another company since. */
  crm_empresa_id?: number | null
  titulo: string
  contenido_propuesta: string
  valor_total?: number | null
  /** The code of the total's currency: that of its deal. */
  moneda?: string | null
  estado: 'borrador' | 'enviada' | 'revisada' | 'aceptada' | 'rechazada' | (string & {})
  creador_id: number
  /** A document that stands in the place of written text. */
  documento_id?: number | null
  fecha_envio?: string | null
  fecha_vencimiento?: string | null
  descripcion?: string | null
  terminos_condiciones?: string | null
  observaciones?: string | null
  created_at: string
}

export type ProposalDocument = { id: number; nombre: string; url: string }

/** As lists get it, with the names of those it is for. */
export type ProposalRow = Omit<Proposal, 'contenido_propuesta'> & {
  negocio?: string | null
  cliente?: string | null
  crm_empresa_id?: number | null
  contacto?: string | null
  crm_contacto_id?: number | null
  creador?: string | null
}

export const proposalStates = defineVocabulary({
  borrador: { label: 'Borrador', tone: 'neutral' },
  enviada: { label: 'Enviada', tone: 'info' },
  revisada: { label: 'Revisada', tone: 'warning' },
  aceptada: { label: 'Aceptada', tone: 'success' },
  rechazada: { label: 'Rechazada', tone: 'error' },
})
