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
  /**
   * `unauthorized`: the call centre doesn't know this user with this password. `unavailable`: it can't say for the moment.
   */
  registration(result: 'registered' | 'unregistered' | 'unauthorized' | 'unavailable'): void
  incoming(session: SipSession): void
  /** `isKept`: its call goes on, and `resume` finds the way back to it. */
  connectionLost(isKept?: boolean): void
}

export type SipLine = {
  register(): void
  call(address: string): SipSession
  /** Registers again under a call that goes on, over a new connection if the former one is gone. Fails when nobody answers. */
  resume(): Promise<void>
  /** Ends the line's calls, unregisters it and closes the connection. */
  stop(): void
}

export type SipParty = { remoteUser: string; remoteName: string }

/** One call, whichever side began it. */
export type SipSession = SipParty & {
  watch(events: SipSessionEvents): void
  accept(): void
  /** Cancels, rejects or hangs up, whatever this moment of the call needs. `isBusy`: nobody was asked. */
  end(isBusy?: boolean): void
  /** What the far end says; nothing before there is a media connection. */
  farTracks(): MediaStreamTrack[]
  /** False while there is no media connection. */
  setMuted(muted: boolean): boolean
  setHeld(held: boolean): Promise<void>
  sendTone(tone: string): void
  /** Done once the other end has taken the call. Until then, and when it declines, the call stays. */
  refer(address: string): Promise<void>
}

export type SipSessionEvents = {
  /** There is another far end to hear: before it answers, how it rings or why nobody will; later, who took its place. */
  audible(): void
  established(): void
  /** The call centre tells who is at the other end by now. */
  identified(party: SipParty): void
  /** A failure is given when this side couldn't go on, or nobody took the call; not when somebody hung up. */
  ended(failure?: Error): void
}
