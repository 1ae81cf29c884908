import { WebSocketInterface } from 'jssip'
import type { Socket } from 'jssip/lib/Socket'
import { withoutRepetition } from '@/callcentre/softphone/libraryFaults'

type Message = Parameters<Socket['send']>[0]

/** In ms, so long the library waits for an answer. */
const PATIENCE = 32_000

/**
 * The connection of a telephone. The SIP library ends a call whose connection breaks, although its sound runs elsewhere:
 * while `isNeeded`, it hears nothing of that. `reopen` brings the way back, on which an exchange has to know the telephone
 * again before it knows its calls: until `settle`, only registrations go out, and all else waits.
 */
export class LastingSocket implements Socket {
  private socket: WebSocketInterface
  private unsent: Message[] | undefined
  private openedAt = 0

  constructor(
    readonly url: string,
    private readonly isNeeded: () => boolean,
    private readonly whenCut: () => void,
  ) {
    this.socket = new WebSocketInterface(url)
  }

  onconnect() {}
  ondisconnect(_error: boolean, _code?: number, _reason?: string) {}
  ondata(_data: unknown) {}

  get via_transport() {
    return this.socket.via_transport
  }
  set via_transport(name: string) {
    this.socket.via_transport = name
  }
  get sip_uri() {
    return this.socket.sip_uri
  }
  isConnected = () => this.socket.isConnected()
  isConnecting = () => this.socket.isConnecting()

  connect() {
    this.open(
      () => this.onconnect(),
      (error, code, reason) => this.ondisconnect(error, code, reason),
    )
  }

  disconnect() {
    this.unsent = undefined
    this.socket.disconnect()
  }

  send(message: Message): boolean {
    if (!this.unsent || String(message).startsWith('REGISTER ')) return this.socket.send(message)
    this.unsent.push(message)
    return true
  }

  /** A question got no answer: the connection went silent without breaking, unless it's younger than the question. */
  doubt() {
    if (!this.unsent && Date.now() - this.openedAt > PATIENCE) this.giveUp()
  }

  giveUp() {
    this.socket.disconnect()
    this.cut()
  }

  private cut() {
    this.unsent ??= []
    this.whenCut()
  }

  /** A connection that stands is kept. Fails when nobody answers. */
  reopen(): Promise<void> {
    if (this.isConnected()) return Promise.resolve()
    return new Promise((resolve, reject) => {
      this.socket.disconnect()
      this.open(resolve, () =>
        reject(new Error('No se pudo conectar con el servidor de la central telefónica.')),
      )
    })
  }

  /** The exchange knows the telephone. Tells whether it had been away. */
  settle(): boolean {
    const late = this.unsent
    this.unsent = undefined
    for (const message of late ?? []) this.socket.send(message)
    return late !== undefined
  }

  private open(opened: () => void, failed: Socket['ondisconnect']) {
    const socket = new WebSocketInterface(this.url)
    this.socket = socket
    let isOpen = false
    socket.ondata = data => this.ondata(withoutRepetition(data))
    socket.onconnect = () => {
      isOpen = true
      this.openedAt = Date.now()
      opened()
    }
    socket.ondisconnect = (error, code, reason) => {
      if (!isOpen) return failed(error, code, reason)
      if (!this.isNeeded()) return this.ondisconnect(error, code, reason)
      this.cut()
    }
    socket.connect()
  }
}
