import type { WebSocket } from 'ws'
import { register, unregister } from './directory'
import { methodOf, parse, statusOf } from './message'
import { handleCall } from './switchboard'
import { Telephone } from './telephone'

/**
 * A small telephone exchange for the demo agents. It carries the signals; the voices go from browser to browser.
 */
export function welcome(socket: WebSocket) {
  const telephone = new Telephone(socket)
  socket.on('error', () => socket.terminate())
  socket.on('close', () => {
    unregister(telephone)
    for (const leg of telephone.legs.values()) {
      leg.partner?.end()
      leg.forget()
    }
  })
  socket.on('message', raw => {
    const message = parse(String(raw))
    if (!message) return
    if (statusOf(message)) telephone.hear(message)
    else if (methodOf(message) === 'REGISTER') register(telephone, message)
    else handleCall(telephone, message)
  })
}
