import type { Rule } from '../../core/validation'
import { currencies } from '../records'

/** A currency that was switched off takes nothing new. What is written in it keeps it. */
export const usableCurrency: Rule = {
  check: (value, { record }) => {
    const code = String(value).toUpperCase()
    const isOff = currencies.first({ codigo: code, habilitado: false }) !== undefined
    const { moneda } = (record ?? {}) as { moneda?: string | null }
    return isOff && moneda !== code && `La moneda ${code} está deshabilitada.`
  },
}
