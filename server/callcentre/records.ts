import { collection } from '../core/records'

/** Ties a user to an extension of the call centre. */
export type CallCentreAgent = {
  id: number
  id_usuario: number
  xcally_user_id: number
  /** The extension. */
  xcally_internal: string
  nombre: string
  /** Goes to nobody but the agent's own softphone. */
  sip_password: string | null
  webrtc_enabled: boolean
  estado: string
}

export const agents = collection<CallCentreAgent>('central_agentes')
