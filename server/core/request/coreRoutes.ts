import { channelAccess } from '../channelAccess'
import { open } from '../guards'
import type { Assets } from '../pages/assets'
import { get } from '../routes'
import { freshToken } from '../sessions'

/** The routes that serve the client's own machinery rather than a screen. */
export const coreRoutes = (assets: Assets) => [
  get('app-version', { path: '/api/app-version', guard: open }, () => ({ version: assets.version })),

  get('csrf.refresh', { path: '/csrf-token', guard: open }, ({ session }) => ({
    token: freshToken(session),
  })),

  channelAccess('broadcasting.auth', open, '/broadcasting/auth'),
]
