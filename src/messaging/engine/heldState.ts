import { Watched } from '@/lib/store'

/** Events that come this close together are painted together. */
const FRAME = 16

type Change<State> = (state: State) => State

/** What a page shows, with those who want to know of its changes. */
export class HeldState<State extends object> extends Watched {
  private telling: ReturnType<typeof setTimeout> | undefined

  constructor(private state: State) {
    super()
  }

  get = (): State => this.state

  set = (change: Change<State>): void => {
    const next = change(this.state)
    if (next === this.state) return
    this.state = next
    this.tellNow()
  }

  /** For events: in a busy company they come by the hundred. */
  hear = (change: Change<State>): void => {
    const next = change(this.state)
    if (next === this.state) return
    this.state = next
    this.telling ??= setTimeout(this.tellNow, FRAME)
  }

  setterOf =
    <Key extends keyof State>(key: Key) =>
    (change: State[Key] | ((before: State[Key]) => State[Key])): void =>
      this.set(state => ({
        ...state,
        [key]: typeof change === 'function' ? (change as Change<State[Key]>)(state[key]) : change,
      }))

  private readonly tellNow = (): void => {
    clearTimeout(this.telling)
    this.telling = undefined
    this.tell()
  }
}
