import type { Deal } from '@/crm/model/deals'
import type { ProposalPlaceholder } from '@/crm/proposals/template'
import type { Budget } from '@/finance/model/budgets'
import { formatMoney } from '@/lib/format'
import { fullName } from '@/lib/people'
import { currentTenant } from '../../core/context'
import { today } from '../../core/days'
import { type StaffUser, companies as tenants } from '../../core/staff'
import { inCurrency } from '../currencies/homeCurrency'
import { budgetOf } from '../deals/offers'
import { companies, contacts, deals } from '../records'
import { escapeHtml } from './escapeHtml'

type Values = Partial<Record<ProposalPlaceholder, string>>

/** What a deal costs: by its last budget, else as somebody estimated it. */
export function totalOf(deal: Deal) {
  const { valor_estimado, moneda } = inCurrency(deal)
  const budget = budgetOf(deal)
  return budget ? { valor: budget.total, moneda: budget.moneda } : { valor: valor_estimado ?? null, moneda }
}

/** What is known for the template. Names that are missing here stay in the text for somebody to replace. */
export function templateValues(user: StaffUser, numero: string, dealId: number | null | undefined): Values {
  const own: Values = {
    NUMERO_PROPUESTA: numero,
    FECHA_ACTUAL: today().split('-').reverse().join('-'),
    NUESTRA_EMPRESA: tenants.find(currentTenant())?.nombre_empresa ?? '',
    NOMBRE_EJECUTIVO: fullName(user),
    EMAIL_EJECUTIVO: user.email,
    TELEFONO_EJECUTIVO: user.telefono_corporativo ?? '',
  }
  const deal = deals.find(dealId)
  // A row to write in: without one the table would be no table.
  if (!deal) return { ...own, DETALLE_ITEMS: '<tr><td></td><td></td><td></td><td></td></tr>' }
  const company = companies.find(deal.crm_empresa_id)
  const person = contacts.find(deal.crm_contacto_id)
  // Whoever works elsewhere by now gets no offer that is for his former company.
  const hasLeft = company && person?.crm_empresa_id && person.crm_empresa_id !== company.id
  const contact = hasLeft ? undefined : person
  const budget = budgetOf(deal)
  const total = totalOf(deal)
  return {
    ...own,
    NOMBRE_EMPRESA: company?.nombre_empresa ?? '',
    NOMBRE_CONTACTO: contact ? fullName(contact) : '',
    EMAIL_CONTACTO: contact?.email ?? company?.email ?? '',
    TELEFONO_CONTACTO: contact?.telefono ?? company?.telefono ?? '',
    MONTO_TOTAL: formatMoney(total.valor, total.moneda, { empty: '' }),
    DETALLE_ITEMS: rowsOf(deal, budget),
  }
}

/** What the budget lists, or the deal as one item. */
function rowsOf(deal: Deal, budget: Budget | undefined): string {
  const { titulo, valor_estimado, moneda } = inCurrency(deal)
  const total = formatMoney(valor_estimado, moneda, { empty: '' })
  const rows = budget?.items.map(({ descripcion, cantidad, precio_unitario, descuento_porcentaje }) => [
    descripcion,
    String(cantidad),
    formatMoney(precio_unitario, budget.moneda),
    formatMoney(cantidad * precio_unitario * (1 - descuento_porcentaje / 100), budget.moneda),
  ]) ?? [[titulo, '1', total, total]]
  return rows.map(cells => `<tr>${cells.map(cell => `<td>${escapeHtml(cell)}</td>`).join('')}</tr>`).join('')
}
