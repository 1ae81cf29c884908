/*
 * Lets one set of chat operations serve staff and the customers of two portals. Each side carries
 * its route prefix, guard and permission; `ask` turns a handler into a route of one side, and
 * `askIn` narrows that to a conversation, which `chatFor` looks up before the handler runs.
 * Handlers thus get the caller as a key in `me`, in the same form for all sides.
 */
import type { PersonKind, ReceiptKey } from '@/messaging/model/chatPeople'
import type { ChatBase } from '@/messaging/model/chatRequests'
import type { Visit } from '../../core/context'
import type { Guard } from '../../core/guards'
import { staff } from '../../core/guards'
import type { Saved } from '../../core/records'
import { forbidden } from '../../core/refusals'
import { del, get, type Method, post, put, type Route } from '../../core/routes'
import { fieldPortal } from '../../fieldservice/portal/customers'
import { supportPortal } from '../../support/portal/customers'
import { MAY } from '../permissions'
import { mayChat } from './people'
import { chatFor, type StoredChat } from './records'

/** One of the three entrances to the same conversations. */
export type Side = {
  base: ChatBase
  /**
   * Also the prefix of the person's key, so it has to match the `tipo` that `personOfKey` gives
   * back.
   */
  kind: PersonKind
  path: string
  guard: Guard<{ id: number }>
  permission: string
  /** What can be switched off besides the permission. */
  isOpenTo: (person: never) => boolean
}

export const TEAM: Side = {
  base: 'chat.api',
  kind: 'interno',
  path: '/chat/api',
  guard: staff,
  permission: MAY.chat,
  isOpenTo: mayChat.interno,
}
export const SUPPORT: Side = {
  base: 'soporte.cliente.chat.api',
  kind: 'portal',
  path: supportPortal.inPortal('chat/api'),
  guard: supportPortal.guard,
  permission: 'chat',
  isOpenTo: mayChat.portal,
}
export const FIELD: Side = {
  base: 'fieldservice.portal.chat.api',
  kind: 'portal_fs',
  path: fieldPortal.inPortal('mi-chat/api'),
  guard: fieldPortal.guard,
  permission: 'chat',
  isOpenTo: mayChat.portal_fs,
}

export const SIDES = [TEAM, SUPPORT, FIELD]

/**
 * Person 7 of `FIELD` becomes `portal_fs_7`, which keeps him apart from colleague 7, `interno_7`.
 */
export const keyAt = ({ kind }: Side, { id }: { id: number }): ReceiptKey => `${kind}_${id}`

/** Whether somebody who signed in there may use the chat. Ask in the name of his company. */
export const isIn = ({ guard, permission, isOpenTo }: Side, person: { id: number }) =>
  guard.may(person, permission) && isOpenTo(person as never)

export type Asked = Visit<{ id: number }> & { me: ReceiptKey }
export type AskedChat = Asked & { chat: Saved<StoredChat> }

const METHODS = { GET: get, POST: post, PUT: put, DELETE: del }

/** An operation of one side: `ask(TEAM, 'GET', 'no-leidos', ({ me }) => …)` */
export function ask(
  side: Side,
  method: Exclude<Method, 'PATCH'>,
  operation: string,
  handle: (asked: Asked) => unknown,
  place = operation,
): Route {
  const { base, path, guard, permission } = side
  // The route's name comes from `operation` and its address from `place`, so the two can differ
  // where an address needs parameters.
  return METHODS[method](`${base}.${operation}`, { path: `${path}/${place}`, guard, permission }, visit => {
    // Asked anew on each request, because the guard is given the permission alone and not what
    // else can switch the chat off. It comes before the handler, which therefore never runs for
    // somebody shut out.
    if (!side.isOpenTo(visit.user as never)) throw forbidden('El chat no está habilitado.')
    return handle({ ...visit, me: keyAt(side, visit.user) })
  })
}

/** The same about a conversation in which the person takes part. */
export const askIn = (
  side: Side,
  method: Exclude<Method, 'PATCH'>,
  operation: string,
  handle: (asked: AskedChat) => unknown,
  place = operation,
) =>
  ask(
    side,
    method,
    operation,
    asked => handle({ ...asked, chat: chatFor(asked.me, asked.params.conversacion) }),
    `conversaciones/{conversacion}/${place}`,
  )
