import { useSyncExternalStore } from 'react'

const values = new Map<string, unknown>()
const listeners = new Set<() => void>()

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export type KeptInput<Value> = {
  read: (key: string) => Value
  change: (key: string, value: Value) => void
}

/**
 * What somebody began in a tool waits in its own conversation, by `draftKey`, as long as the page lives:
 * `const drafts = keptInput('nota', '')`, then `useKeptInput(drafts, key)`. `empty` is taken back to nothing.
 */
export function keptInput<Value>(name: string, empty: Value): KeptInput<Value> {
  const read = (key: string) => (values.get(`${name} ${key}`) ?? empty) as Value
  return {
    read,
    change: (key, value) => {
      if (value === empty) values.delete(`${name} ${key}`)
      else values.set(`${name} ${key}`, value)
      for (const listener of listeners) listener()
    },
  }
}

export const useKeptInput = <Value>({ read }: KeptInput<Value>, key: string): Value =>
  useSyncExternalStore(subscribe, () => read(key))
