import { useSyncExternalStore } from 'react'

/** Something with those who want to know of its changes. What holds more than one value extends it. */
export class Watched {
  private readonly listeners = new Set<() => void>()

  /** Returns the way to stop. */
  readonly subscribe = (listener: () => void): (() => void) => {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  /** Whether anybody would see a change. */
  readonly isWatched = (): boolean => this.listeners.size > 0

  readonly tell = (): void => {
    for (const listener of this.listeners) listener()
  }
}

/** One value that several parts of the page show: `const open = new Store(false)`, then `useStore(open)`. */
export class Store<Value> extends Watched {
  constructor(private value: Value) {
    super()
  }

  readonly get = (): Value => this.value

  readonly set = (next: Value): void => {
    if (next === this.value) return
    this.value = next
    this.tell()
  }
}

export const useStore = <Value>(store: Store<Value>): Value =>
  useSyncExternalStore(store.subscribe, store.get)
