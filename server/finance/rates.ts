import type { Invoice } from '@/finance/model/invoices'
import { currencyOf } from '@/finance/model/money'
import { companies as tenants } from '../accounts/companies/records'
import { countries } from '../accounts/geography/records'
import { currentTenant } from '../core/context'
import { indicatorsOn } from '../hr/indicators'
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

/** What one unit is worth: UF and UTM by the company's indicators, a currency as last paid. Undefined where nobody ever said. */
export function lastRate(moneda: string): number | undefined {
  const home = homeCurrency()
  if (moneda === home) return 1
  const { uf, utm } = indicatorsOn()
  const unit = home === 'CLP' ? { UF: uf, CLF: uf, UTM: utm }[moneda] : undefined
  if (unit) return unit
  const known = (one: Rated) => one.moneda === moneda && typedRate(one) !== undefined
  return Number((expenses.all().findLast(known) ?? invoices.all().findLast(known))?.tipo_cambio) || undefined
}

/** Home currency for one unit of a document's own: as written on it, or else as last known. */
export const rateOf = (one: Rated): number | undefined => typedRate(one) ?? lastRate(one.moneda)
