import { useEffect, useEffectEvent } from 'react'

/** The browser tells only the other tabs about a write; this tells the rest of this one. */
export function announceStorageChange(): void {
  window.dispatchEvent(new Event('localStorage'))
}

/** Calls back after every write to local storage, in this tab or another. */
export function useStorageChanges(onChange: () => void): void {
  const changed = useEffectEvent(onChange)
  useEffect(() => {
    const listener = () => changed()
    window.addEventListener('storage', listener)
    window.addEventListener('localStorage', listener)
    return () => {
      window.removeEventListener('storage', listener)
      window.removeEventListener('localStorage', listener)
    }
  }, [])
}
