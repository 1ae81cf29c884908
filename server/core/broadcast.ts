type Send = (channel: string, event: string, data: unknown) => void
let send: Send = () => undefined

/** The websocket server takes over here once it runs. */
export function broadcastThrough(sender: Send) {
  send = sender
}

/**
 * Tells everyone on the channel, public or private. Event names read as the client listens to them:
 * `.ticket.cerrado` is exact, `PermissionChanged` gets the prefix of application events.
 */
export function broadcast(channel: string, event: string, data: unknown = {}) {
  send(channel, event, data)
}
