import type { Guard } from './guards'
import { onceStored } from './transaction'

/** Somebody who signs in here: the id of a staff user, or a customer's with the guard of the portal. */
export type Recipient = number | { guard: Guard<{ id: number }>; id: number }

export type Broadcast = {
  channel: string
  event: string
  data: unknown
  /** Nobody else on the channel hears of it. */
  only?: readonly Recipient[]
}

let send: (message: Broadcast) => void = () => undefined

/** The websocket server takes over here once it runs. */
export function broadcastThrough(sender: typeof send) {
  send = sender
}

/**
 * Tells those on the channel, or `only` some of them, once the present request is stored. Event names read as the client listens to them:
 * `.ticket.cerrado` is exact, `PermissionChanged` gets the prefix of application events.
 */
export function broadcast(
  channel: string,
  event: string,
  data: unknown = {},
  { only }: Pick<Broadcast, 'only'> = {},
) {
  onceStored(() => send({ channel, event, data, only }))
}
