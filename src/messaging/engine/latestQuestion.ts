/** Only the answer to the latest question counts: a newer one cancels the one before it. */
export class LatestQuestion {
  private asked: AbortController | undefined

  isOpen = (): boolean => this.asked !== undefined

  /** `take` gets the answer, unless something else was asked by then. */
  async ask<Reply>(
    question: (signal: AbortSignal) => Promise<Reply>,
    take: (reply: Reply) => void,
  ): Promise<'done' | 'failed' | 'outdated'> {
    this.cancel()
    const asked = new AbortController()
    this.asked = asked
    try {
      const reply = await question(asked.signal)
      if (asked.signal.aborted) return 'outdated'
      this.asked = undefined
      take(reply)
      return 'done'
    } catch {
      if (asked.signal.aborted) return 'outdated'
      this.asked = undefined
      return 'failed'
    }
  }

  cancel(): void {
    this.asked?.abort()
    this.asked = undefined
  }
}
