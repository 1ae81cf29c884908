import type { WebSocket } from 'ws'
import { keepForReturn, register, unregister } from './directory'
import { methodOf, parse, statusOf } from './message'
import { abandonCalls, handleCall } from './switchboard'
import { Telephone } from './telephone'

/** How a browser closes what it no longer wants. Anything else is a broken line. */
const GOODBYES = [1000, 1001, 1005]

/**
 * A small telephone exchange for the demo agents. It carries the signals; the voices go from browser to browser.
 */
export function welcome(socket: WebSocket) {
  let telephone = new Telephone(socket)
  socket.on('error', () => socket.terminate())
  socket.on('close', code => {
    unregister(telephone)
    if (GOODBYES.includes(code)) abandonCalls(telephone)
    else keepForReturn(telephone, () => abandonCalls(telephone))
  })
  socket.on('message', raw => {
    const message = parse(String(raw))
    if (!message) return
    if (statusOf(message)) telephone.hear(message)
    else if (methodOf(message) === 'REGISTER') telephone = register(telephone, message)
    else handleCall(telephone, message)
  })
}
