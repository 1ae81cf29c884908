import { type SetStateAction, useRef, useState } from 'react'
import { readStored, writeStored } from '@/lib/storage'
import { announceStorageChange, useStorageChanges } from '@/shell/storageChanges'

/** A state that survives reloads and is the same in every tab. Where storage fails, it lives on in this component. */
export function useLocalStorage<T>(key: string, initialValue: T): [T, (next: SetStateAction<T>) => void] {
  const [value, setValue] = useState(() => readOr(key, initialValue))
  const latest = useRef(value)

  const keep = (next: T) => {
    latest.current = next
    setValue(next)
  }
  useStorageChanges(() => {
    const stored = readOr(key, initialValue)
    if (JSON.stringify(stored) !== JSON.stringify(latest.current)) keep(stored)
  })
  const change = (next: SetStateAction<T>) => {
    keep(next instanceof Function ? next(latest.current) : next)
    if (writeStored(key, latest.current)) announceStorageChange()
  }
  return [value, change]
}

function readOr<T>(key: string, initialValue: T): T {
  const stored = readStored<T>(key)
  return stored === undefined ? initialValue : stored
}
