import type { Proposal } from '@/crm/model/proposals'
import type { OfferedDeal } from '@/crm/proposals/dealToSend'

export type ProposalFields = {
  crm_deal_id: string
  titulo: string
  contenido_propuesta: string
  valor_total: string
  /** That the text carries. The server puts the final one in its place. */
  numero_propuesta: string
  documento_id: number | null
}

/** Of a new proposal for the deal that the address names, or of a draft to go on with. */
export function startOf(deals: readonly OfferedDeal[], proposal?: Proposal): ProposalFields {
  const asked = new URLSearchParams(location.search).get('deal_id') ?? ''
  const id = deals.some(deal => String(deal.id) === asked) ? asked : ''
  return {
    crm_deal_id: proposal ? String(proposal.crm_deal_id) : id,
    titulo: proposal?.titulo ?? '',
    contenido_propuesta: proposal?.documento_id ? '' : (proposal?.contenido_propuesta ?? ''),
    valor_total: proposal ? String(proposal.valor_total ?? '') : amountOf(deals, id).valor_total,
    numero_propuesta: '',
    documento_id: proposal?.documento_id ?? null,
  }
}

export const amountOf = (deals: readonly OfferedDeal[], dealId: string) => ({
  valor_total: String(deals.find(({ id }) => String(id) === dealId)?.valor ?? ''),
})
