/** What the softphone asks of a SIP library. The library loads with the first connection. */
export type SipKit = {
  /** The SIP address of someone at the call centre; nothing when such an address can't exist. */
  addressOf(user: string, realm: string): string | undefined
  /** Opens the connection to the call centre. Fails when nobody answers in time. */
  connect(account: SipAccount, events: SipLineEvents): Promise<SipLine>
}

export type SipAccount = {
  address: string
  server: string
  user: string
  password: string
  displayName: string
}

export type SipLineEvents = {
  /** `unauthorized`: the call centre doesn't know this user with this password. */
  registration(result: 'registered' | 'unregistered' | 'unauthorized'): void
  incoming(session: SipSession): void
  connectionLost(): void
}

export type SipLine = {
  register(): void
  call(address: string): SipSession
  /** Ends the line's calls, unregisters it and closes the connection. */
  stop(): void
}

/** One call, whichever side began it. */
export type SipSession = {
  remoteUser: string
  remoteName: string
  watch(events: SipSessionEvents): void
  accept(): void
  /** Cancels, rejects or hangs up, whatever this moment of the call needs. */
  end(): void
  /** What the far end says; nothing before there is a media connection. */
  farTracks(): MediaStreamTrack[]
  /** False while there is no media connection. */
  setMuted(muted: boolean): boolean
  setHeld(held: boolean): Promise<void>
  sendTone(tone: string): void
  /** Done once the call centre has taken the transfer over. */
  refer(address: string): Promise<void>
}

export type SipSessionEvents = {
  established(): void
  /** A failure is given when this side couldn't go on, not when somebody hung up or refused. */
  ended(failure?: Error): void
}
