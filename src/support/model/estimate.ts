/*
 * Turns the answers about a request into one of four fixed estimates, and an estimate into a
 * ticket priority. Answers are plain strings compared exactly, so an unknown or missing one falls
 * to the last case of its branch.
 */
import type { Priority } from '@/lib/priorities'

export const REQUEST_KINDS = ['falla', 'nuevo', 'consulta', 'ciberseguridad'] as const
export type RequestKind = (typeof REQUEST_KINDS)[number]

export type Estimate = { horas: 2 | 4 | 8 | 16; label: 'Critica' | 'Alta' | 'Media' | 'Baja'; color: string }

const CRITICAL: Estimate = { horas: 2, label: 'Critica', color: 'border-red-300 bg-red-50 text-red-800' }
const HIGH: Estimate = { horas: 4, label: 'Alta', color: 'border-orange-300 bg-orange-50 text-orange-800' }
const MIDDLE: Estimate = { horas: 8, label: 'Media', color: 'border-blue-300 bg-blue-50 text-blue-800' }
const LOW: Estimate = { horas: 16, label: 'Baja', color: 'border-slate-300 bg-slate-50 text-slate-700' }

type Answer = string | null | undefined

/** How long a customer may have to wait. The server works it out again for the ticket's priority. */
export function estimateResponseTime(tipo: Answer, alcance?: Answer, urgencia?: Answer): Estimate {
  switch (tipo) {
    case 'falla':
      // Only an explicit 'baja' softens a company-wide failure; with no urgency given it stays at
      // 2 hours.
      if (alcance === 'toda_empresa') return urgencia === 'baja' ? HIGH : CRITICAL
      if (alcance === 'varios_usuarios') {
        return urgencia === 'alta' ? CRITICAL : urgencia === 'media' ? HIGH : MIDDLE
      }
      // Reached by 'solo_yo' and by a missing or unknown scope alike.
      return urgencia === 'alta' ? HIGH : urgencia === 'media' ? MIDDLE : LOW
    case 'consulta':
      return alcance === 'toda_empresa' || urgencia === 'alta' ? HIGH : LOW
    case 'ciberseguridad':
      return urgencia === 'alta' ? CRITICAL : HIGH
    // Takes 'nuevo' too, whatever its scope or urgency.
    default:
      return MIDDLE
  }
}

export const priorityOf = ({ horas }: Estimate): Priority =>
  ({ 2: 'critica', 4: 'alta', 8: 'media', 16: 'baja' })[horas] as Priority
