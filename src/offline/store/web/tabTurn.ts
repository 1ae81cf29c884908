/** How long another tab may take to let go before it counts as frozen. */
const PATIENCE = 8000

type Holder = {
  /** Another tab asks; the turn passes when this is done. */
  letGo: () => Promise<void>
  /** The turn was taken from this tab while it was frozen. */
  lost: () => void
}

/**
 * One tab at a time has the turn. A tab that wants it asks, and the present holder lets go once it has put its
 * things in order. Where the browser can't arbitrate, every tab has the turn.
 */
export class TabTurn {
  private release: (() => void) | undefined
  private passing: Promise<void> | undefined
  private readonly channel: BroadcastChannel | undefined

  constructor(
    private readonly name: string,
    private readonly holder: Holder,
  ) {
    if (!navigator.locks) return
    this.channel = new BroadcastChannel(name)
    this.channel.onmessage = () => {
      if (this.release) this.passing ??= this.pass()
    }
  }

  take(): Promise<void> {
    const { locks } = navigator
    if (!locks || this.release) return Promise.resolve()
    return new Promise(resolve => {
      const hold = () =>
        new Promise<void>(release => {
          this.release = release
          resolve()
        })
      const waiting = new AbortController()
      const patience = setTimeout(() => {
        waiting.abort()
        locks.request(this.name, { steal: true }, hold).catch(() => this.drop())
      }, PATIENCE)
      const first = locks.request(this.name, { signal: waiting.signal }, () => {
        clearTimeout(patience)
        return hold()
      })
      first.catch(() => this.drop())
      this.channel?.postMessage('ask')
    })
  }

  give(): void {
    this.release?.()
    this.release = undefined
  }

  private async pass(): Promise<void> {
    await this.holder.letGo()
    this.give()
    this.passing = undefined
  }

  private drop(): void {
    if (!this.release) return
    this.release = undefined
    this.holder.lost()
  }
}
