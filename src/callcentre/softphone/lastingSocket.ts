import { WebSocketInterface } from 'jssip'
import type { Socket } from 'jssip/lib/Socket'
import { withoutRepetition } from '@/callcentre/softphone/libraryFaults'

type Message = Parameters<Socket['send']>[0]

/**
 * The connection of a telephone. The SIP library ends a call whose connection breaks, although its sound runs elsewhere:
 * while `isNeeded`, it hears nothing of that. What it sends meanwhile goes out once `reopen` has brought the way back.
 */
export class LastingSocket implements Socket {
  private socket: WebSocketInterface
  private unsent: Message[] | undefined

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
    if (!this.unsent) return this.socket.send(message)
    this.unsent.push(message)
    return true
  }

  /** For a connection that went silent without breaking. */
  giveUp() {
    this.socket.disconnect()
    this.cut()
  }

  private cut() {
    this.unsent = []
    this.whenCut()
  }

  /** Fails when nobody answers. */
  reopen(): Promise<void> {
    return new Promise((resolve, reject) => {
      this.unsent ??= []
      this.socket.disconnect()
      this.open(
        () => {
          const late = this.unsent ?? []
          this.unsent = undefined
          for (const message of late) this.socket.send(message)
          resolve()
        },
        () => reject(new Error('No se pudo conectar con el servidor de la central telefónica.')),
      )
    })
  }

  private open(opened: () => void, failed: Socket['ondisconnect']) {
    const socket = new WebSocketInterface(this.url)
    this.socket = socket
    let isOpen = false
    socket.ondata = data => this.ondata(withoutRepetition(data))
    socket.onconnect = () => {
      isOpen = true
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
