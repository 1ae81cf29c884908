import type { CallKind, ChatCall } from '@/messaging/model/chatCalls'

export type CallView = {
  /** `ringing`: somebody calls; `calling`: the other side is still to answer. */
  estado: 'idle' | 'ringing' | 'calling' | 'connecting' | 'connected'
  tipoLlamada: CallKind
  localStream: MediaStream | null
  remoteStream: MediaStream | null
  /** The other side sends a picture, in a call of mere sound too: it shares its screen. */
  hayImagenRemota?: boolean
  /** The own screen, while it is shared. */
  screenStream: MediaStream | null
  micMuted: boolean
  camMuted: boolean
  /** Whole seconds. */
  duracion: number
  llamadaEntrante: Pick<ChatCall, 'caller'> | null
  /** Why the last call came to nothing. */
  errorLlamada: string | null
}

export type WebRTCCallState = CallView & {
  iniciarLlamada: (tipo: CallKind) => void
  aceptarLlamada: () => void
  rechazarLlamada: () => void
  /** Hangs up, or gives up a call that isn't established yet. */
  finalizarLlamada: () => void
  toggleMic: () => void
  toggleCam: () => void
  toggleScreenShare: () => void
}

export const NO_CALL: CallView = {
  estado: 'idle',
  tipoLlamada: 'audio',
  localStream: null,
  remoteStream: null,
  hayImagenRemota: false,
  screenStream: null,
  micMuted: false,
  camMuted: false,
  duracion: 0,
  llamadaEntrante: null,
  errorLlamada: null,
}
