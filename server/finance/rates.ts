import type { Invoice } from '@/finance/model/invoices'
import { currencyOf } from '@/finance/model/money'
import { companies as tenants } from '../accounts/companies/records'
import { countries } from '../accounts/geography/records'
import { currentTenant } from '../core/context'
import { expenses, invoices } from './records'

type Rated = Pick<Invoice, 'moneda' | 'tipo_cambio'>

/** What the company itself counts in. */
export const homeCurrency = () =>
  currencyOf(countries.find(tenants.find(currentTenant())?.id_pais)?.abreviatura)

/** A rate of 1 is what forms hold before anybody has typed one. */
const typedRate = ({ moneda, tipo_cambio }: Rated): number | undefined => {
  if (moneda === homeCurrency()) return 1
  const rate = Number(tipo_cambio)
  return rate > 0 && rate !== 1 ? rate : undefined
}

/** What was last paid for one unit of a currency; undefined where nobody ever said. */
export function lastRate(moneda: string): number | undefined {
  if (moneda === homeCurrency()) return 1
  const known = (one: Rated) => one.moneda === moneda && typedRate(one) !== undefined
  return Number((expenses.all().findLast(known) ?? invoices.all().findLast(known))?.tipo_cambio) || undefined
}

/** Home currency for one unit of a document's own: as written on it, or else as last known. */
export const rateOf = (one: Rated): number | undefined => typedRate(one) ?? lastRate(one.moneda)
