/*
 * Puts a price on a call: countryOf() turns the customer's number into a country, and costOf()
 * multiplies that country's stored rate by the minutes.
 */
import { round } from '@/lib/amounts'
import type { CallRate } from '@/messaging/model/callLog'
import { collection } from '../../core/records'

export const callRates = collection<CallRate>('whatsapp_tarifas_llamadas')

const COUNTRIES: Record<string, string> = {
  ...{ 1: 'US', 33: 'FR', 34: 'ES', 44: 'GB', 49: 'DE', 51: 'PE', 52: 'MX', 54: 'AR', 55: 'BR', 56: 'CL' },
  ...{ 57: 'CO', 58: 'VE', 502: 'GT', 503: 'SV', 504: 'HN', 505: 'NI', 506: 'CR', 507: 'PA' },
  ...{ 591: 'BO', 593: 'EC', 595: 'PY', 598: 'UY' },
}

type Ends = { direction: string; from: string; to: string }

/** Where the customer is, by the number's country code. */
export function countryOf({ direction, from, to }: Ends): string | null {
  const phone = (direction === 'inbound' ? from : to).replace(/\D/g, '')
  // No code in the table begins another, so at most one length matches; should that change, the
  // longer one wins. 503612340581 matches at 503, 4477... only at 44.
  for (const length of [3, 2, 1]) {
    const country = COUNTRIES[phone.slice(0, length)]
    if (country) return country
  }
  return null
}

/** Each minute that began counts. Without a rate nobody knows. */
export function costOf(pais_codigo: string | null | undefined, seconds: number): number | null {
  const rate = pais_codigo ? callRates.first({ pais_codigo }) : undefined
  // 61 seconds are 2 minutes, so at 0.0893 the cost is 0.1786.
  return rate ? round(Math.ceil(seconds / 60) * Number(rate.tarifa_por_minuto), 4) : null
}
