import { homeWorth, worthInWords } from '@/finance/model/rates'
import { enteredAmount, product } from '@/lib/amounts'
import { ask } from '@/ui/ask'

/** A currency with what it was worth last. */
export type Rated = { codigo: string; tipo_cambio?: number | null }
export type RatedCurrency = Rated & { nombre: string }

type Document = {
  moneda: string
  tipo_cambio: string
  /** Into which the rate leads, where that isn't the company's own. */
  moneda_local?: string
}

/** What somebody stood by: another field may be refused, and the next try has the same rate. */
const confirmed = new Set<string>()

/** Asks before a document goes out whose rate looks like a slip. False: its writer wants to look again. */
export async function confirmRate(
  { moneda, tipo_cambio, moneda_local }: Document,
  { amount, currencies, home }: { amount: number; currencies?: readonly Rated[]; home: string },
): Promise<boolean> {
  const rate = enteredAmount(tipo_cambio)
  // 1 is what the form holds before anybody has typed one.
  if (moneda === home || !rate || rate === 1) return true
  const usualOf = (currency: string) =>
    currency === home ? 1 : currencies?.find(({ codigo }) => codigo === currency)?.tipo_cambio
  const local = usualOf(moneda_local || home)
  if (!local) return true
  const worth = homeWorth(amount, { rate: product(rate, local), usual: usualOf(moneda), home })
  const said = `${moneda} ${rate} ${moneda_local} ${amount}`
  if (!worth?.habitual || confirmed.has(said)) return true
  const isRight = await ask({
    title: '¿Está bien el tipo de cambio?',
    description: worthInWords(moneda, worth),
    confirmText: 'Guardar así',
    cancelText: 'Corregir',
  })
  if (isRight) confirmed.add(said)
  return isRight
}
