import type { Deal } from '@/crm/model/deals'
import type { Saved } from '../../core/records'
import { budgets } from '../../finance/records'
import { companies, deals, proposals } from '../records'

type Offer = { crm_deal_id?: number | null; crm_empresa_id?: number | null }
type Stage = { estado: string; estado_aprobacion?: string; fecha_envio?: string | null }

/** The company that an offer was written for: that of its deal, unless the deal went to another one since. */
export const offeredTo = ({ crm_empresa_id, crm_deal_id }: Offer): number | null =>
  crm_empresa_id ?? deals.find(crm_deal_id)?.crm_empresa_id ?? null

/** Still being written: its customer has read nothing of it. One that was sent and taken back is no draft to them. */
export const isUnread = ({ estado, estado_aprobacion = 'pendiente', fecha_envio }: Stage) =>
  estado === 'borrador' && estado_aprobacion === 'pendiente' && !fecha_envio

/** What a deal costs its company: not what another one was offered before, nor what was turned down inside. */
export const budgetOf = ({ id, crm_empresa_id }: Deal) =>
  budgets
    .where(({ crm_deal_id, estado_aprobacion }) => crm_deal_id === id && estado_aprobacion !== 'rechazado')
    .findLast(budget => offeredTo(budget) === (crm_empresa_id ?? null))

/**
 * Customers read their offers in a portal: nobody else's appear there because a deal was corrected. What none of them has
 * read goes along with its deal.
 */
deals.afterWrite(({ action, record, before }: { action: string; record: Saved<Deal>; before?: Deal }) => {
  const company = action !== 'removed' && companies.find(before?.crm_empresa_id)
  if (!company || company.id === record.crm_empresa_id) return
  for (const offers of [budgets, proposals])
    for (const offer of offers.where({ crm_deal_id: record.id }))
      if (!offer.crm_empresa_id && !isUnread(offer))
        offers.update(offer.id, { crm_empresa_id: company.id, updated_at: offer.updated_at } as object)
})
