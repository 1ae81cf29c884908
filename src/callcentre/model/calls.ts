import { defineVocabulary } from '@/ui/vocabulary'

/** A call of the past. */
export type CdrRecord = {
  id: number
  calldate: string | null
  src: string | null
  dst: string | null
  agente_nombre: string | null
  disposition: string | null
  /** In seconds, from the first ring. */
  duration: number | null
  /** In seconds, from the answer. */
  billsec: number | null
  recording_url?: string | null
  uniqueid: string | null
}

/** The call centre names the same thing in several ways. */
export type CentralRecording = {
  id: number
  calleridname?: string | null
  uniqueid?: string | null
  duration?: number | string | null
  billsec?: number | string | null
  src?: string | null
  from?: string | null
  dst?: string | null
  to?: string | null
  calldate?: string | null
  createdAt?: string | null
  created_at?: string | null
}

export const CDR_DISPOSITION_OPTIONS = [
  { value: 'all', label: 'Todas' },
  { value: 'ANSWERED', label: 'Contestada' },
  { value: 'NO ANSWER', label: 'Sin respuesta' },
  { value: 'BUSY', label: 'Ocupado' },
  { value: 'FAILED', label: 'Fallida' },
]

/** The history shows the call centre's own words. */
export const callOutcomes = defineVocabulary({
  ANSWERED: { label: 'ANSWERED', tone: 'success' },
  'NO ANSWER': { label: 'NO ANSWER', tone: 'warning' },
  BUSY: { label: 'BUSY', tone: 'info' },
  FAILED: { label: 'FAILED', tone: 'error' },
})
