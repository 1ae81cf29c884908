export type RegistrationStatus = 'disconnected' | 'connecting' | 'registered' | 'error'
type CallStatus = 'idle' | 'calling' | 'ringing' | 'active' | 'held'

type CallInfo = {
  direction: 'outgoing' | 'incoming'
  remoteId: string
  /** Empty when the caller gives none. */
  remoteName: string
}

export type SoftphoneState = {
  status: RegistrationStatus
  callStatus: CallStatus
  callInfo: CallInfo | null
  /** Whole seconds since the call was answered. */
  callDuration: number
  isMuted: boolean
  isHeld: boolean
  /** Who is being asked to take the call. */
  transferringTo: string | null
  error: string | null
}

export const NO_CALL = {
  callStatus: 'idle',
  callInfo: null,
  callDuration: 0,
  isMuted: false,
  isHeld: false,
  transferringTo: null,
} satisfies Partial<SoftphoneState>

export const DISCONNECTED: SoftphoneState = { status: 'disconnected', error: null, ...NO_CALL }

export const partyOf = (call: CallInfo | null) => call?.remoteName || call?.remoteId || 'Llamada en curso'
