import type { WebSocket } from 'ws'
import { keepForReturn, register, unregister } from './directory'
import { methodOf, parse, statusOf } from './message'
import { abandonCalls, handleCall } from './switchboard'
import { Telephone } from './telephone'

/** How a browser closes the lines of a closed window. Anything else is a broken line, or one that its telephone gave up. */
const GOODBYES = [1000, 1001]

/** In ms. A line can die without a word: one that answers nothing for so long counts as broken. */
const SILENCE = 20_000

/**
 * A small telephone exchange for the demo agents. It carries the signals; the voices go from browser to browser.
 */
export function welcome(socket: WebSocket) {
  let telephone = new Telephone(socket)
  socket.on('error', () => socket.terminate())
  let isAlive = true
  socket.on('pong', () => (isAlive = true))
  const pulse = setInterval(() => {
    if (!isAlive) return socket.terminate()
    isAlive = false
    socket.ping()
  }, SILENCE)
  socket.on('close', code => {
    clearInterval(pulse)
    if (!telephone.isOn(socket)) return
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
