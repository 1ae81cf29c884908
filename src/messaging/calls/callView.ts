import type { CallStatus, InboxCall } from '@/messaging/model/inboxCall'

export type CallState = 'idle' | 'calling' | 'ringing' | 'connected' | 'ended' | 'failed'

/** The call on screen, with the name and picture under which it began. */
export type ShownCall = InboxCall & { contactName: string; contactAvatar: string | null }

export type CallView = {
  estado: CallState
  llamadaActiva: ShownCall | null
  /** Whole seconds. */
  duracion: number
  error: string | null
}

export const IDLE: CallView = { estado: 'idle', llamadaActiva: null, duracion: 0, error: null }

const STATES: Record<CallStatus, CallState> = {
  calling: 'calling',
  ringing: 'ringing',
  connected: 'connected',
  ended: 'ended',
  failed: 'failed',
  busy: 'failed',
  missed: 'failed',
}
const REASONS: Partial<Record<CallStatus, string>> = {
  busy: 'El número está ocupado',
  missed: 'No contestó',
  failed: 'La llamada falló',
}
const ORDER: CallState[] = ['idle', 'calling', 'ringing', 'connected', 'ended', 'failed']

export const isOver = ({ estado }: Pick<CallView, 'estado'>) => estado === 'ended' || estado === 'failed'

/** What the server reports of the call on screen. Reports can overtake each other: a call never goes back. */
export function advanced(view: CallView, { duration_seconds, ...call }: InboxCall): CallView {
  const estado = STATES[call.status] ?? view.estado
  const isLate = isOver(view) ? estado !== view.estado : ORDER.indexOf(estado) < ORDER.indexOf(view.estado)
  if (isLate || !view.llamadaActiva) return view
  const { contactName, contactAvatar } = view.llamadaActiva
  return {
    estado,
    llamadaActiva: { ...view.llamadaActiva, ...call, contactName, contactAvatar },
    duracion: (estado === 'ended' && duration_seconds) || view.duracion,
    error: estado === 'failed' ? (REASONS[call.status] ?? null) : null,
  }
}

/** "01:05" */
export const clock = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map(part => String(part).padStart(2, '0')).join(':')

/** Who is at the other end. Without letters in the name there are no initials. */
export function partyOf({ direction, from, to, contactName }: ShownCall) {
  const number = ((direction === 'inbound' ? from : to) ?? '').replace(/^\+/, '')
  const name = contactName || number || 'Desconocido'
  const isNumber = name.replace(/^\+/, '') === number
  return { name, number: isNumber ? '' : number, initials: isNumber ? '' : initialsOf(name) }
}

function initialsOf(name: string): string {
  const [first = '', second] = name.trim().split(/\s+/)
  const letters = second ? [...first].slice(0, 1).concat([...second].slice(0, 1)) : [...first].slice(0, 2)
  return letters.join('').toUpperCase()
}
