/** Events that come this close together are painted together. */
const FRAME = 16

type Change<State> = (state: State) => State

/** What a page shows, with those who want to know of its changes. */
export class HeldState<State extends object> {
  private readonly listeners = new Set<() => void>()
  private telling: ReturnType<typeof setTimeout> | undefined

  constructor(private state: State) {}

  get = (): State => this.state

  subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  /** Whether anybody would see a change. */
  isWatched = (): boolean => this.listeners.size > 0

  set = (change: Change<State>): void => {
    const next = change(this.state)
    if (next === this.state) return
    this.state = next
    this.tell()
  }

  /** For events: in a busy company they come by the hundred. */
  hear = (change: Change<State>): void => {
    const next = change(this.state)
    if (next === this.state) return
    this.state = next
    this.telling ??= setTimeout(() => this.tell(), FRAME)
  }

  setterOf =
    <Key extends keyof State>(key: Key) =>
    (change: State[Key] | ((before: State[Key]) => State[Key])): void =>
      this.set(state => ({
        ...state,
        [key]: typeof change === 'function' ? (change as Change<State[Key]>)(state[key]) : change,
      }))

  private tell(): void {
    clearTimeout(this.telling)
    this.telling = undefined
    for (const listener of this.listeners) listener()
  }
}
