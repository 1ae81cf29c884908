import { createHmac, randomBytes, randomInt } from 'node:crypto'
import type { Server } from 'node:http'
import { type WebSocket, WebSocketServer } from 'ws'
import { broadcastThrough } from './broadcast'

const APP_KEY = 'velora'
const PATH = `/app/${APP_KEY}`
const secret = randomBytes(32)

type Welcome = (socket: WebSocket) => void

export type SocketPart = { kind: 'socket'; path: string; welcome: Welcome }

/** A websocket of an area's own, at the pages' port: `socket('/sip', opened => …)`. */
export const socket = (path: string, welcome: Welcome): SocketPart => ({ kind: 'socket', path, welcome })

let sockets: SocketPart[] = []

export function knowSockets(added: SocketPart[]) {
  sockets = added
}

type Client = { socket: WebSocket; id: string; channels: Set<string> }
type Message = { event?: string; channel?: string; data?: unknown }

/** The proof, for one connection and one private channel, that the server let its user in. */
export const signature = (socketId: string, channel: string) =>
  `${APP_KEY}:${createHmac('sha256', secret).update(`${socketId}:${channel}`).digest('hex')}`

/** Adds the broadcaster to the pages' own port. It speaks the protocol of `pusher-js`. */
export function serveWebsocket(http: Server): () => void {
  const server = new WebSocketServer({ noServer: true, clientTracking: true })
  const clients = new Set<Client>()

  const known = [socket(PATH, opened => welcome(opened, clients)), ...sockets]

  http.on('upgrade', (request, stream, head) => {
    const part = known.find(({ path }) => path === request.url?.split('?')[0])
    // Other paths belong to the hot reload of the client's sources.
    if (part) server.handleUpgrade(request, stream, head, part.welcome)
  })

  broadcastThrough((channel, event, data) => {
    const name = event.startsWith('.') ? event.slice(1) : `App\\Events\\${event}`
    for (const client of clients) {
      for (const joined of [channel, `private-${channel}`]) {
        if (client.channels.has(joined))
          tell(client, { event: name, channel: joined, data: JSON.stringify(data) })
      }
    }
  })

  return () => {
    for (const opened of server.clients) opened.terminate()
    server.close()
  }
}

function welcome(socket: WebSocket, clients: Set<Client>) {
  const client: Client = { socket, id: `${randomInt(1e9)}.${randomInt(1e9)}`, channels: new Set() }
  clients.add(client)
  socket.on('close', () => clients.delete(client))
  socket.on('error', () => socket.terminate())
  socket.on('message', raw => {
    const message = decode(String(raw))
    if (message) hear(message, client, clients)
  })
  const greeting = JSON.stringify({ socket_id: client.id, activity_timeout: 120 })
  tell(client, { event: 'pusher:connection_established', data: greeting })
}

function hear({ event = '', channel = '', data }: Message, client: Client, clients: Set<Client>) {
  if (event === 'pusher:ping') return tell(client, { event: 'pusher:pong', data: '{}' })
  if (event === 'pusher:subscribe') return join(client, data as { channel: string; auth?: string })
  if (event === 'pusher:unsubscribe')
    return void client.channels.delete((data as { channel: string }).channel)
  const isWhisper =
    event.startsWith('client-') && channel.startsWith('private-') && client.channels.has(channel)
  if (!isWhisper) return
  for (const other of clients) {
    if (other !== client && other.channels.has(channel)) tell(other, { event, channel, data })
  }
}

function join(client: Client, { channel, auth }: { channel: string; auth?: string }) {
  const isPublic = !/^(private|presence)-/.test(channel)
  if (!isPublic && auth !== signature(client.id, channel)) {
    const data = { type: 'AuthError', error: 'Sin acceso al canal.', status: 401 }
    return tell(client, { event: 'pusher:subscription_error', channel, data: JSON.stringify(data) })
  }
  client.channels.add(channel)
  tell(client, { event: 'pusher_internal:subscription_succeeded', channel, data: '{}' })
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
