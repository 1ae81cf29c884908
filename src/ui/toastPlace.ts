import { useEffect, useSyncExternalStore } from 'react'

type Place = 'top-center' | 'top-right'

let place: Place = 'top-center'
const listeners = new Set<() => void>()

function move(next: Place): void {
  place = next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useToastPlace = (): Place => useSyncExternalStore(subscribe, () => place)

/** For pages whose messages stand at the top right while they are open. */
export function useToastsAtTop(): void {
  useEffect(() => {
    move('top-right')
    return () => move('top-center')
  }, [])
}
