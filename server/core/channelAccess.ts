import type { Guard } from './guards'
import { forbidden } from './refusals'
import { post } from './routes'
import { issueTicket } from './websocket'

/**
 * The address at which pages ask to join private channels. A portal has one of its own, for its customers:
 * `channelAccess('soporte.cliente.canales', customer)`, which its pages learn from `broadcastConfig`.
 */
export const channelAccess = <Person>(name: string, guard: Guard<Person>, path?: string) =>
  post(name, { path, guard }, ({ session, input }) => {
    const { socket_id: socket, channel_name: channel } = input
    const auth = issueTicket(String(socket), String(channel), { session, entrance: guard.entrance })
    if (!auth) throw forbidden()
    return { auth }
  })
