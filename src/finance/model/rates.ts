import { formatMontoDocumento, roundMoney } from '@/finance/model/money'
import { product } from '@/lib/amounts'
import { formatMoney } from '@/lib/format'

type Worth = { tipo_cambio: number; monto: number }

/** What a document in another currency comes to in the company's own. */
export type HomeWorth = Worth & {
  /** The company's own. */
  moneda: string
  /** By the usual rate, where that of the document is far from it. */
  habitual?: Worth
}

/** A rate that looks like a slip: a misplaced point moves it by far more than a quarter, and markets seldom do. */
export const isFarOff = (rate: number, usual: number | null | undefined): boolean =>
  Boolean(usual) && (rate < usual! * 0.8 || rate > usual! * 1.25)

type Rates = {
  /** Of the document. */
  rate: number | null | undefined
  usual: number | null | undefined
  /** What the company counts in. */
  home: string
}

/** Nothing where nobody has said what the currency is worth. */
export function homeWorth(amount: number, { rate, usual, home }: Rates): HomeWorth | undefined {
  const by = (tipo_cambio: number) => ({ tipo_cambio, monto: roundMoney(product(amount, tipo_cambio), home) })
  if (!rate) return undefined
  return { moneda: home, ...by(rate), ...(usual && isFarOff(rate, usual) && { habitual: by(usual) }) }
}

type Document = { moneda: string; equivale?: HomeWorth | null }

/** What somebody approves: the amount, and what it comes to where it's in another currency. */
export const decidedAmount = (amount: string, { moneda, equivale }: Document) =>
  [`${amount}.`, worthInWords(moneda, equivale)].filter(Boolean).join(' ')

/** "Son $8.505.000, a $945 por USD." With a doubt where its rate looks like a slip. */
export function worthInWords(currency: string, worth: HomeWorth | null | undefined): string | undefined {
  if (!worth) return undefined
  const { moneda, habitual } = worth
  const amount = (one: Worth) => formatMontoDocumento(one.monto, moneda)
  const rate = (one: Worth) => formatMoney(one.tipo_cambio, moneda, { decimals: [0, 2] })
  const doubt = habitual && ` Lo habitual es ${rate(habitual)}, que serían ${amount(habitual)}.`
  return `Son ${amount(worth)}, a ${rate(worth)} por ${currency}.${doubt ?? ''}`
}
