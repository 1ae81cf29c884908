import { randomBytes, randomInt } from 'node:crypto'
import type { IncomingMessage, Server } from 'node:http'
import { parse } from 'hono/utils/cookie'
import { type WebSocket, WebSocketServer } from 'ws'
import { broadcastThrough } from './broadcast'
import { type Listener, mayHear } from './channels'
import { account } from './guards'
import { sessionOf } from './sessions'

const APP_KEY = 'velora'
const PATH = `/app/${APP_KEY}`

type Welcome = (socket: WebSocket, request: IncomingMessage) => void

export type SocketPart = { kind: 'socket'; path: string; welcome: Welcome }

/** A websocket of an area's own, at the pages' port: `socket('/sip', opened => …)`. */
export const socket = (path: string, welcome: Welcome): SocketPart => ({ kind: 'socket', path, welcome })

let sockets: SocketPart[] = []

export function knowSockets(added: SocketPart[]) {
  sockets = added
}

type Client = {
  socket: WebSocket
  id: string
  /** For public channels, which the page joins without a word to the server. */
  visitor: Listener | undefined
  /** Who asked to join a private channel, by the ticket that they got for it. */
  tickets: Map<string, Listener & { channel: string }>
  channels: Map<string, Listener>
}
type Message = { event?: string; channel?: string; data?: unknown }

const clients = new Set<Client>()

/** Lets a connection join a private channel for this listener. Gives the proof that its page has to show. */
export function issueTicket(socketId: string, channel: string, listener: Listener): string | undefined {
  const client = [...clients].find(({ id }) => id === socketId)
  if (!client || !mayHear(listener, channel)) return undefined
  const ticket = `${APP_KEY}:${randomBytes(24).toString('hex')}`
  client.tickets.set(ticket, { ...listener, channel })
  return ticket
}

/** Who holds a channel right now, its private form unless said otherwise: whoever has a page open that listens there. */
export function listenersOn(
  channel: string,
  { on = 'private' }: { on?: 'private' | 'public' } = {},
): Listener[] {
  const name = on === 'private' ? `private-${channel}` : channel
  const joined = [...clients].flatMap(({ channels }) => channels.get(name) ?? [])
  return joined.filter(listener => mayHear(listener, name))
}

/** Adds the broadcaster to the pages' own port. It speaks the protocol of `pusher-js`. */
export function serveWebsocket(http: Server): () => void {
  const server = new WebSocketServer({ noServer: true, clientTracking: true })
  const known = [socket(PATH, welcome), ...sockets]

  http.on('upgrade', (request, stream, head) => {
    const part = known.find(({ path }) => path === request.url?.split('?')[0])
    // Other paths belong to the hot reload of the client's sources.
    if (part) server.handleUpgrade(request, stream, head, opened => part.welcome(opened, request))
  })

  broadcastThrough(({ channel, event, data, only }) => {
    const name = event.startsWith('.') ? event.slice(1) : `App\\Events\\${event}`
    for (const client of clients) {
      const listener = client.channels.get(channel)
      if (listener && mayHear(listener, channel, only))
        tell(client, { event: name, channel, data: JSON.stringify(data) })
    }
  })

  return () => {
    for (const opened of server.clients) opened.terminate()
    clients.clear()
    server.close()
  }
}

function welcome(socket: WebSocket, request: IncomingMessage) {
  const id = `${randomInt(1e9)}.${randomInt(1e9)}`
  const client: Client = { socket, id, visitor: visitorOf(request), tickets: new Map(), channels: new Map() }
  clients.add(client)
  socket.on('close', () => clients.delete(client))
  socket.on('error', () => socket.terminate())
  socket.on('message', raw => {
    const message = decode(String(raw))
    if (message) hear(message, client)
  })
  const greeting = JSON.stringify({ socket_id: client.id, activity_timeout: 120 })
  tell(client, { event: 'pusher:connection_established', data: greeting })
}

/** A page of another site may open a connection, but not in the name of who looks at it. */
function visitorOf({ headers }: IncomingMessage): Listener | undefined {
  const { origin, host, cookie } = headers
  if (origin && !(URL.canParse(origin) && new URL(origin).host === host)) return undefined
  const session = sessionOf(parse(cookie ?? ''))
  return session && { session, entrance: account.entrance }
}

function hear({ event = '', channel = '', data }: Message, client: Client) {
  if (event === 'pusher:ping') return tell(client, { event: 'pusher:pong', data: '{}' })
  if (event === 'pusher:subscribe') return join(client, data as { channel: string; auth?: string })
  if (event === 'pusher:unsubscribe')
    return void client.channels.delete((data as { channel: string }).channel)
  if (!event.startsWith('client-') || !channel.startsWith('private-') || !isOn(client, channel)) return
  for (const other of clients) {
    if (other !== client && isOn(other, channel)) tell(other, { event, channel, data })
  }
}

function isOn({ channels }: Client, channel: string): boolean {
  const listener = channels.get(channel)
  return listener !== undefined && mayHear(listener, channel)
}

function join(client: Client, { channel, auth = '' }: { channel: string; auth?: string }) {
  const listener = channel.startsWith('private-') ? admitted(client, channel, auth) : client.visitor
  if (!listener || !mayHear(listener, channel)) {
    const data = { type: 'AuthError', error: 'Sin acceso al canal.', status: 401 }
    return tell(client, { event: 'pusher:subscription_error', channel, data: JSON.stringify(data) })
  }
  client.channels.set(channel, listener)
  tell(client, { event: 'pusher_internal:subscription_succeeded', channel, data: '{}' })
}

function admitted({ tickets }: Client, channel: string, auth: string): Listener | undefined {
  const ticket = tickets.get(auth)
  tickets.delete(auth)
  return ticket?.channel === channel ? ticket : undefined
}

const tell = (client: Client, message: Message) => client.socket.send(JSON.stringify(message))

function decode(text: string): Message | undefined {
  try {
    const message: unknown = JSON.parse(text)
    return typeof message === 'object' && message !== null ? message : undefined
  } catch {
    return undefined
  }
}
