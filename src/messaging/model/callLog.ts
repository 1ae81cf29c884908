import { defineVocabulary } from '@/ui/vocabulary'

/** A voice call over one of the company's WhatsApp numbers, as the log shows it. */
export type WhatsAppCallRecord = {
  id: number
  direction: 'inbound' | 'outbound' | (string & {})
  /** Without a plus sign. */
  from: string
  to: string
  status: string
  duracion_formateada?: string | null
  /** Of the customer: its rate makes the cost. */
  pais_codigo?: string | null
  costo_formateado?: string | null
  created_at: string
}

export type WhatsAppCallStats = Partial<{
  total: number
  entrantes: number
  salientes: number
  perdidas: number
  duracion_total_formateada: string
  costo_total_formateado: string
}>

/** What a minute costs to a country, in dollars. */
export type CallRate = {
  id: number
  pais_codigo: string
  pais_nombre: string
  tarifa_por_minuto: number | string
}

export const callStatuses = defineVocabulary({
  ringing: { label: 'Sonando', tone: 'warning' },
  connected: { label: 'Conectada', tone: 'primary' },
  ended: { label: 'Finalizada', tone: 'success' },
  missed: { label: 'Perdida', tone: 'error' },
  failed: { label: 'Fallida', tone: 'error' },
  busy: { label: 'Ocupado', tone: 'neutral' },
})

const WITH_FLAG = 'CL AR PE CO MX EC BR US ES BO PY UY VE PA CR GT HN'.split(' ')
const FIRST_LETTER = 0x1f1e6 - 'A'.charCodeAt(0)

/** The flag of where most calls go; a globe for everywhere else. */
export const countryFlag = (code: string) =>
  WITH_FLAG.includes(code)
    ? String.fromCodePoint(...[...code].map(letter => FIRST_LETTER + letter.charCodeAt(0)))
    : '🌍'
