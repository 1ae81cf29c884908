import type { Deal } from '@/crm/model/deals'
import { companies as tenants } from '../../accounts/companies/records'
import { countries } from '../../accounts/geography/records'
import { currentTenant } from '../../core/context'
import { currencies } from '../records'

/** By the abbreviations of their countries. */
const CURRENCIES: Record<string, string> = {
  AR: 'ARS',
  BO: 'BOB',
  BR: 'BRL',
  CL: 'CLP',
  CO: 'COP',
  EC: 'USD',
  ES: 'EUR',
  MX: 'MXN',
  PE: 'PEN',
  PY: 'PYG',
  US: 'USD',
  USA: 'USD',
  UY: 'UYU',
}

export const currencyOfCountry = (abbreviation: string | null | undefined): string =>
  CURRENCIES[abbreviation ?? ''] ?? 'CLP'

/** What people pay with where the company is. */
export const homeCurrency = (tenant = currentTenant()): string =>
  currencyOfCountry(countries.find(tenants.find(tenant)?.id_pais)?.abreviatura)

export const defaultCurrency = (): string => currencies.first({ es_default: true })?.codigo ?? homeCurrency()

/** Deals that name no currency are in the company's own. */
export const inCurrency = <One extends Pick<Deal, 'moneda'>>(deal: One) => ({
  ...deal,
  moneda: deal.moneda || defaultCurrency(),
})
