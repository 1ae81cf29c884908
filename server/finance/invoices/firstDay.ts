/*
 * Gives a tenant one fiscal setting for each country of the rate table and marks which of them the
 * invoice form offers. A new company gets its own country offered through the first-day hook,
 * while the demo calls the same function with a list of its own.
 */
import type { PaisFiscalConfig } from '@/finance/model/invoices'
import { onFirstDay } from '../../accounts/companies/firstDay'
import { companies } from '../../accounts/companies/records'
import { countries } from '../../accounts/geography/records'
import { currentTenant } from '../../core/context'
import { currencyOfCountry } from '../../crm/currencies/homeCurrency'
import { fiscalSettings } from '../records'

/** Percent of VAT, by the countries' abbreviations. */
const RATES: Record<string, number> = {
  CL: 19,
  AR: 21,
  PE: 18,
  BO: 13,
  CO: 19,
  EC: 15,
  MX: 16,
  ES: 21,
  USA: 0,
}

/** The invoice form offers these; the company can switch on the others. */
export function offerCountries(offered: readonly string[]) {
  for (const [code, impuesto_porcentaje] of Object.entries(RATES)) {
    const country = countries.first({ abreviatura: code })
    // A country missing from the geography records gets no setting, and the others still do.
    if (!country) continue
    fiscalSettings.create({
      pais_id: country.id,
      pais_codigo: code,
      pais_nombre: country.nombre_pais,
      visible_en_facturacion: offered.includes(code),
      impuesto_porcentaje,
      iva_personalizado: null,
      moneda_predeterminada: currencyOfCountry(code),
      campos_adicionales: [],
    } satisfies Omit<PaisFiscalConfig, 'id'>)
  }
}

onFirstDay(() => {
  const own = countries.find(companies.find(currentTenant())?.id_pais)?.abreviatura
  // A company without a country, or with one that has no rate here, is offered Chile.
  offerCountries([own && own in RATES ? own : 'CL'])
})
