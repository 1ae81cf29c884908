import type { Deal } from '@/crm/model/deals'
import type { ProposalPlaceholder } from '@/crm/proposals/template'
import { formatMoney } from '@/lib/format'
import { currentTenant } from '../../core/context'
import { today } from '../../core/days'
import { type StaffUser, companies as tenants } from '../../core/staff'
import { budgets } from '../../finance/records'
import { companies, contacts, deals } from '../records'
import { escapeHtml } from './escapeHtml'

type Values = Partial<Record<ProposalPlaceholder, string>>

/** What a deal costs: by its last budget, else as somebody estimated it. */
export function totalOf({ id, valor_estimado, moneda }: Deal) {
  const budget = budgets.where({ crm_deal_id: id }).at(-1)
  return budget
    ? { valor: budget.total, moneda: budget.moneda }
    : { valor: valor_estimado ?? null, moneda: moneda ?? null }
}

/** What is known for the template. Names that are missing here stay in the text for somebody to replace. */
export function templateValues(user: StaffUser, numero: string, dealId: number | null | undefined): Values {
  const own: Values = {
    NUMERO_PROPUESTA: numero,
    FECHA_ACTUAL: today().split('-').reverse().join('-'),
    NUESTRA_EMPRESA: tenants.find(currentTenant())?.nombre_empresa ?? '',
    NOMBRE_EJECUTIVO: `${user.nombre} ${user.apellido}`,
    EMAIL_EJECUTIVO: user.email,
    TELEFONO_EJECUTIVO: user.telefono_corporativo ?? '',
  }
  const deal = deals.find(dealId)
  if (!deal) return own
  const company = companies.find(deal.crm_empresa_id)
  const contact = contacts.find(deal.crm_contacto_id)
  const budget = budgets.where({ crm_deal_id: deal.id }).at(-1)
  const total = totalOf(deal)
  return {
    ...own,
    NOMBRE_EMPRESA: company?.nombre_empresa ?? '',
    NOMBRE_CONTACTO: contact ? [contact.nombre, contact.apellido].filter(Boolean).join(' ') : '',
    EMAIL_CONTACTO: contact?.email ?? company?.email ?? '',
    TELEFONO_CONTACTO: contact?.telefono ?? company?.telefono ?? '',
    MONTO_TOTAL: formatMoney(total.valor, total.moneda, { empty: '' }),
    ...(budget && {
      DETALLE_ITEMS: budget.items
        .map(({ descripcion, cantidad, precio_unitario, descuento_porcentaje }) => [
          descripcion,
          String(cantidad),
          formatMoney(precio_unitario, budget.moneda),
          formatMoney(cantidad * precio_unitario * (1 - descuento_porcentaje / 100), budget.moneda),
        ])
        .map(cells => `<tr>${cells.map(cell => `<td>${escapeHtml(cell)}</td>`).join('')}</tr>`)
        .join(''),
    }),
  }
}
