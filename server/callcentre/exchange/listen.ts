import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { type WebSocket, WebSocketServer } from 'ws'
import { register, unregister } from './directory'
import { methodOf, parse, statusOf } from './message'
import { handleCall } from './switchboard'
import { Telephone } from './telephone'

/**
 * Opens a small telephone exchange for the demo agents, who reach it from this machine alone. It carries the signals;
 * the voices go from browser to browser. Gives the port it took.
 */
export async function openExchange(): Promise<number> {
  const http = createServer()
  new WebSocketServer({ server: http }).on('connection', welcome)
  await new Promise<void>(done => http.listen(0, '127.0.0.1', done))
  // It never keeps a process alive that has nothing else to do.
  http.unref()
  return (http.address() as AddressInfo).port
}

function welcome(socket: WebSocket) {
  const telephone = new Telephone(socket)
  socket.on('error', () => socket.terminate())
  socket.on('close', () => {
    unregister(telephone)
    for (const leg of telephone.legs.values()) leg.partner?.end()
  })
  socket.on('message', raw => {
    const message = parse(String(raw))
    if (!message) return
    if (statusOf(message)) telephone.hear(message)
    else if (methodOf(message) === 'REGISTER') register(telephone, message)
    else handleCall(telephone, message)
  })
}
