/*
 * Follows one private channel from the hook down to the wire and back, with a fake socket and a
 * fake `fetch` as the server. The test plays the server's part in order: open, greet, admit, send,
 * and last watch the socket close.
 */
import { act, renderHook } from '@testing-library/react'
import Pusher from 'pusher-js'
import { expect, it, vi } from 'vitest'
import { useChannel, useOwnRealtime } from './useChannel'

vi.mock('@inertiajs/react', () => ({ usePage: () => ({ props: {} }) }))

/** The server's end of a connection, as far as joining one channel goes. */
class Line {
  onmessage?: (message: { data: string }) => void
  onopen?: () => void
  onclose?: (reason: object) => void
  readyState = 1
  readonly heard: { event: string; data: { channel?: string; auth?: string } }[] = []

  say(event: string, data: object, channel?: string) {
    // Pusher's messages carry `data` as JSON text inside the JSON, hence the double encoding.
    this.onmessage?.({ data: JSON.stringify({ event, channel, data: JSON.stringify(data) }) })
  }
  send(text: string) {
    this.heard.push(JSON.parse(text))
  }
  close = vi.fn()
}

it('joins a channel of a portal by its own address, asked as JSON, and ends with the screen', async () => {
  const line = new Line()
  Pusher.Runtime.createWebSocket = () => line as never
  const server = vi.fn(async () => Response.json({ auth: 'velora:1' }))
  vi.stubGlobal('fetch', server)
  const config = {
    key: 'k',
    wsHost: 'velora.test',
    wsPort: 1,
    forceTLS: false,
    authEndpoint: '/soporte/cliente/canales',
  }
  const heard = vi.fn()
  // The settings are a new object on each render; they're compared as text, so the connection
  // stays.
  const { unmount } = renderHook(() =>
    useChannel('private', 'chat.7', { '.mensaje.enviado': heard }, useOwnRealtime({ ...config })),
  )
  // The client loads once the page is idle, so the socket gets its handlers later.
  await vi.waitFor(() => expect(line.onopen).toBeDefined())
  line.onopen?.()
  line.say('pusher:connection_established', { socket_id: '1.2', activity_timeout: 120 })
  await vi.waitFor(() =>
    expect(line.heard[0]).toMatchObject({
      event: 'pusher:subscribe',
      data: { channel: 'private-chat.7', auth: 'velora:1' },
    }),
  )
  expect(server.mock.calls).toMatchObject([
    [config.authEndpoint, { body: '{"socket_id":"1.2","channel_name":"private-chat.7"}' }],
  ])
  // The leading dot in the handler's name marks it as exact and isn't sent.
  act(() => line.say('mensaje.enviado', { id: 1 }, 'private-chat.7'))
  expect(heard).toHaveBeenCalledWith({ id: 1 })

  unmount()
  await vi.waitFor(() => expect(line.close).toHaveBeenCalled())
})
