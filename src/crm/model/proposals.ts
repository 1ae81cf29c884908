import { defineVocabulary } from '@/ui/vocabulary'

/** The document that sales people send for a deal. */
export type Proposal = {
  id: number
  numero_propuesta: string
  crm_deal_id: number
  titulo: string
  contenido_propuesta: string
  valor_total?: number | null
  estado: 'borrador' | 'enviada' | 'aceptada' | 'rechazada' | (string & {})
  creador_id: number
  created_at: string
}

export const proposalStates = defineVocabulary({
  borrador: { label: 'Borrador', tone: 'neutral' },
  enviada: { label: 'Enviada', tone: 'info' },
  aceptada: { label: 'Aceptada', tone: 'success' },
  rechazada: { label: 'Rechazada', tone: 'error' },
})
