/*
 * Serves the pages that hold the chat: two for staff behind the chat permission, and one in each
 * customer portal behind that portal's own guard. The portal pages get their connection settings
 * as props, worked out for the signed-in customer through `mayChat`; the staff pages are given
 * none here.
 */
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { broadcastConfig } from '../../core/sharedProps'
import { fieldPortal } from '../../fieldservice/portal/customers'
import { supportPortal } from '../../support/portal/customers'
import { MAY } from '../permissions'
import { mayChat } from './people'

/** Portals have no shared connection: the chat's own is closed with the page. */
const liveProps = (isOn: boolean, access: string) => ({
  chatHabilitado: isOn,
  broadcastConfig: isOn ? broadcastConfig(access) : null,
  iceServers: [],
})

/**
 * A customer who passes the route's permission but not `mayChat` still gets the page, with
 * `chatHabilitado` off and a null `broadcastConfig`.
 */
export default [
  get('chat.index', { permission: MAY.chat }, () => page('messaging/team/InternalChat')),
  get('chat.mi-chat', { permission: MAY.chat }, () => page('messaging/team/MiChat')),

  get(
    'soporte.cliente.chat',
    { path: supportPortal.inPortal('chat'), guard: supportPortal.guard, permission: 'chat' },
    ({ user }) =>
      page('messaging/portals/SupportPortalChat', liveProps(mayChat.portal(user), 'soporte.cliente.canales')),
  ),

  get(
    'fieldservice.portal.chat',
    { path: fieldPortal.inPortal('mi-chat'), guard: fieldPortal.guard, permission: 'chat' },
    ({ user }) =>
      page('messaging/portals/MiChat', liveProps(mayChat.portal_fs(user), 'fieldservice.portal.canales')),
  ),
]
