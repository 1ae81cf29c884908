import type { Invoice } from '@/finance/model/invoices'
import { currencyOf } from '@/finance/model/money'
import { type HomeWorth, homeWorth, isFarOff } from '@/finance/model/rates'
import { product } from '@/lib/amounts'
import { companies as tenants } from '../accounts/companies/records'
import { countries } from '../accounts/geography/records'
import { currentTenant } from '../core/context'
import { indicatorsOn } from '../hr/indicators'
import { expenses, invoices } from './records'

type Rated = Pick<Invoice, 'moneda' | 'tipo_cambio' | 'moneda_local'>

/** What the company itself counts in. */
export const homeCurrency = () =>
  currencyOf(countries.find(tenants.find(currentTenant())?.id_pais)?.abreviatura)

/** A rate of 1 is what forms hold before anybody has typed one. One into a third currency says nothing of the company's. */
function typedRate({ moneda, tipo_cambio, moneda_local }: Rated, home = homeCurrency()): number | undefined {
  if (moneda === home) return 1
  const rate = Number(tipo_cambio)
  return rate > 0 && rate !== 1 && (moneda_local || home) === home ? rate : undefined
}

/** By which an invoice is collected. One of 1, or into its own currency, is none: then it is owed as it is written. */
export function sentRate(sent: Rated): Pick<Rated, 'tipo_cambio' | 'moneda_local'> {
  const home = homeCurrency()
  const moneda_local = sent.moneda_local?.toUpperCase() || null
  const isOther = ![home, moneda_local ?? home].includes(sent.moneda)
  const isRate = Number(sent.tipo_cambio) > 0 && (sent.tipo_cambio !== 1 || (moneda_local ?? home) !== home)
  return isOther && isRate
    ? { tipo_cambio: sent.tipo_cambio, moneda_local }
    : { tipo_cambio: null, moneda_local: null }
}

/** UF and UTM are worth the same to everybody. */
function unitWorth(moneda: string): number | undefined {
  if (homeCurrency() !== 'CLP') return undefined
  const { uf, utm } = indicatorsOn()
  return { UF: uf, CLF: uf, UTM: utm }[moneda]
}

type Written = { rate: number; at: string }
/** By currency: the last rate that somebody wrote, and the last few that were approved. */
type Rates = Map<string, { last: Written; approved: Written[] }>

const FEW = 5
const known = new WeakMap<object, Rates>()

/** Lists ask for every row: worked out when some document has changed. */
function ratesOn<Document extends Rated & { created_at: string }>(
  documents: readonly Document[],
  isApproved: (one: Document) => boolean,
): Rates {
  const found = known.get(documents)
  if (found) return found
  const home = homeCurrency()
  const rates: Rates = new Map()
  for (const one of documents) {
    const rate = one.moneda !== home && typedRate(one, home)
    if (!rate) continue
    const written = { rate, at: one.created_at }
    const { approved = [] } = rates.get(one.moneda) ?? {}
    rates.set(one.moneda, {
      last: written,
      approved: isApproved(one) ? [...approved, written].slice(-FEW) : approved,
    })
  }
  known.set(documents, rates)
  return rates
}

/** Of both expenses and invoices, the newest last. */
function writtenRates(moneda: string) {
  const found = [
    ratesOn(expenses.all(), ({ estado }) => estado === 'aprobado').get(moneda),
    ratesOn(invoices.all(), ({ estado_aprobacion }) => estado_aprobacion === 'aprobado').get(moneda),
  ].filter(one => one !== undefined)
  const inOrder = (rates: Written[]) => rates.sort((a, b) => a.at.localeCompare(b.at)).map(({ rate }) => rate)
  return {
    last: inOrder(found.map(({ last }) => last)).at(-1),
    approved: inOrder(found.flatMap(({ approved }) => approved)).slice(-FEW),
  }
}

/** What a unit or currency is known to be worth: one slip among the last approved rates changes nothing. */
function usualRate(moneda: string): number | undefined {
  const unit = unitWorth(moneda)
  if (unit) return unit
  const approved = writtenRates(moneda).approved.sort((a, b) => a - b)
  return approved[Math.floor(approved.length / 2)]
}

/** What one unit is worth: UF and UTM by the company's indicators, a currency as last written. Undefined where nobody ever said. */
export function lastRate(moneda: string): number | undefined {
  if (moneda === homeCurrency()) return 1
  const [{ last }, usual] = [writtenRates(moneda), usualRate(moneda)]
  return unitWorth(moneda) ?? (last && isFarOff(last, usual) ? usual : last)
}

/** As a document says it. A rate into a third currency is worth what that one is here. */
function writtenRate(one: Rated): number | undefined {
  const { tipo_cambio, moneda_local } = one
  const third = moneda_local && moneda_local !== homeCurrency() ? lastRate(moneda_local) : undefined
  return typedRate(one) ?? (third && tipo_cambio ? product(tipo_cambio, third) : undefined)
}

/** Home currency for one unit of a document's own: as written on it, or else as last known. */
export const rateOf = (one: Rated): number | undefined => writtenRate(one) ?? lastRate(one.moneda)

/**
 * By which approvals go: nobody gets a document past a level by its rate. Undefined for the first one in a currency,
 * which nobody has approved a rate of yet.
 */
export function judgedRate(one: Rated): number | undefined {
  if (one.moneda === homeCurrency()) return 1
  const usual = usualRate(one.moneda)
  const written = writtenRate(one)
  return !written || unitWorth(one.moneda) || isFarOff(written, usual) ? usual : usual && written
}

/** An amount of a document in another currency, as whoever decides about it reads it. */
export function worthAtHome(amount: number, one: Rated): HomeWorth | null {
  const home = homeCurrency()
  if (one.moneda === home) return null
  return homeWorth(amount, { rate: rateOf(one), usual: usualRate(one.moneda), home }) ?? null
}
