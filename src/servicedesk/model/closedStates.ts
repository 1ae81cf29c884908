import { bareState } from './visitStage'

const CLOSED = [
  'cerrado',
  'equipo_retirado_qpl',
  'equipo_retirado_call',
  'irrecuperable',
  'equipo_perdido_robado',
]

/** Lists take an incident for closed although its page may still let it be worked on. */
export const countsAsClosed = (estado: string | null | undefined) => CLOSED.includes(bareState(estado))
