import type { Guard } from './guards'
import type { StaffUser } from './staff'
import { onceStored } from './transaction'

/** Somebody who signs in here: the id of a staff user, or a customer's with the guard of the portal. */
export type Recipient = number | { guard: Guard<{ id: number }>; id: number }

/** Some of those on a channel, or those of the staff for whom it says so when the event goes out. */
export type Audience = readonly Recipient[] | ((user: StaffUser) => boolean)

/** By the channel's own name: the private form of `chat.4` is `private-chat.4`. */
type Broadcast = {
  channel: string
  event: string
  data: unknown
  /** Nobody else on the channel hears of it. */
  only?: Audience
}

let send: (message: Broadcast) => void = () => undefined

/** The websocket server takes over here once it runs. */
export function broadcastThrough(sender: typeof send) {
  send = sender
}

/** What the tests' hand says goes out as it is. */
export const emit = (message: Broadcast) => send(message)

const FORMS = { private: ['private-'], public: [''], both: ['private-', ''] }

type Options = Pick<Broadcast, 'only'> & {
  /** The forms of the channel that hear of it: screens listen on one of them. */
  on?: keyof typeof FORMS
}

/**
 * Tells those on the private channel, or `only` some of them, once the present request is stored. Event names read as
 * the client listens to them: `.ticket.cerrado` is exact, `PermissionChanged` gets the prefix of application events.
 */
export function broadcast(
  channel: string,
  event: string,
  data: unknown = {},
  { only, on = 'private' }: Options = {},
) {
  onceStored(() => {
    for (const form of FORMS[on]) send({ channel: form + channel, event, data, only })
  })
}
