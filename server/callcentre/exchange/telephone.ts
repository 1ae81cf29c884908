import type { WebSocket } from 'ws'
import type { Leg } from './leg'
import { type SipMessage, statusOf, transactionOf, write } from './message'

type Answered = (response: SipMessage, status: number) => void

/** A softphone at the other end of a WebSocket. It may come back on another one. */
export class Telephone {
  /** Known once it has registered. */
  extension?: string
  name = ''
  company?: number
  contact = ''
  readonly legs = new Map<string, Leg>()
  private readonly waiting = new Map<string, Answered>()
  private unsent: string[] = []

  constructor(private socket: WebSocket) {}

  send(message: SipMessage) {
    const text = write(message)
    if (this.socket.readyState === this.socket.OPEN) this.socket.send(text)
    else this.unsent.push(text)
  }

  isOn = (socket: WebSocket) => this.socket === socket

  /** Goes on where the connection of another one leads. */
  returnBy({ socket }: Telephone) {
    this.socket = socket
    for (const text of this.unsent.splice(0)) socket.send(text)
  }

  /** Sends a request and hears every answer to it, up to the final one. */
  ask(request: SipMessage, answered: Answered) {
    this.waiting.set(transactionOf(request), answered)
    this.send(request)
  }

  hear(response: SipMessage) {
    const transaction = transactionOf(response)
    const answered = this.waiting.get(transaction)
    const status = statusOf(response)!
    if (status >= 200) this.waiting.delete(transaction)
    answered?.(response, status)
  }
}
