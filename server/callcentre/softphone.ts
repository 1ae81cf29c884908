/*
 * Links the softphone in the pages to the exchange: it opens the WebSocket path, tells a page
 * where to register, and hands out the SIP password on a route of its own. The shared props and
 * the password route both rely on telephoneOf to decide who has a telephone.
 */
import { currentVisit } from '../core/context'
import { get } from '../core/routes'
import { shared } from '../core/sharedProps'
import type { StaffUser } from '../core/staff'
import { socket } from '../core/websocket'
import { REALM } from './exchange/digest'
import { welcome } from './exchange/listen'
import { agents, connections } from './records'

const PATH = '/sip'

/**
 * Needs an active connection with wss enabled, and an active agent with webrtc enabled that is
 * tied to this user.
 */
function telephoneOf(user: StaffUser | null) {
  if (!user) return undefined
  const company = user.id_empresa_pertenece
  const held = connections.of(company).all()[0]
  if (!held?.activo || !held.wss_enabled) return undefined
  return agents.of(company).first({ id_usuario: user.id, webrtc_enabled: true, estado: 'activo' })
}

export default [
  socket(PATH, welcome),
  shared('softphone', user => {
    const agent = telephoneOf(user)
    if (!agent) return null
    return {
      extension_id: agent.xcally_internal,
      wss_url: `ws://${currentVisit().url.host}${PATH}`,
      realm: REALM,
    }
  }),
  get('qpl.central.webbar.sip-password', ({ user }) => {
    const sip_password = telephoneOf(user)?.sip_password
    if (!sip_password) return { success: false, message: 'No tiene una extensión con contraseña SIP.' }
    return { success: true, data: { sip_password } }
  }),
]
