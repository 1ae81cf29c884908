import { useSyncExternalStore } from 'react'

function follow(changed: () => void): () => void {
  window.addEventListener('online', changed)
  window.addEventListener('offline', changed)
  return () => {
    window.removeEventListener('online', changed)
    window.removeEventListener('offline', changed)
  }
}

/** The browser's own word on the connection, without a toast at every change. */
export const useConnection = (): boolean => useSyncExternalStore(follow, () => navigator.onLine)
