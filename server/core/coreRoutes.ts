/*
 * Answers small calls from the client's machinery, all under the `open` guard: the version of the
 * assets, a new token for the session and the authorisation for a channel.
 */
import type { Assets } from './assets'
import { mayJoin } from './channels'
import { open } from './guards'
import { forbidden } from './refusals'
import { get, post } from './routes'
import { newToken } from './sessions'
import { signature } from './websocket'

/** The routes that serve the client's own machinery rather than a screen. */
export const coreRoutes = (assets: Assets) => [
  get('app-version', { path: '/api/app-version', guard: open }, () => ({ version: assets.version })),

  get('csrf.refresh', { path: '/csrf-token', guard: open }, ({ session }) => ({ token: newToken(session) })),

  post('broadcasting.auth', { path: '/broadcasting/auth', guard: open }, visit => {
    const { socket_id: socket, channel_name: channel } = visit.input
    const name = String(channel)
    // Channel patterns are anchored and written without the prefix: `private-chat.4` is asked
    // about as `chat.4`.
    if (!mayJoin(visit, name.replace(/^private-/, ''))) throw forbidden()
    return { auth: signature(String(socket), name) }
  }),
]
