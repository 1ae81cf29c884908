import { type SetStateAction, useRef, useState } from 'react'
import { readStored, removeStored, writeStored } from '@/lib/storage'
import { announceStorageChange, useStorageChanges } from '@/shell/storageChanges'

type Timed<T> = {
  data: T
  /** When it was written, in ms. */
  timestamp: number
  /** How long it lasts, in minutes. */
  ttl: number
}

type Reading<T> = { value: T; expired: boolean }

/** Like `useLocalStorage`, for values that last only some minutes. Their age counts whenever storage is read. */
export function useLocalStorageTtl<T>(
  key: string,
  initialValue: T,
  ttl = 60,
): [value: T, change: (next: SetStateAction<T>) => void, clear: () => void, expired: boolean] {
  const [reading, setReading] = useState(() => read(key, initialValue))
  const latest = useRef(reading)

  const keep = (next: Reading<T>) => {
    latest.current = next
    setReading(next)
  }
  useStorageChanges(() => {
    const stored = read(key, initialValue)
    if (JSON.stringify(stored) !== JSON.stringify(latest.current)) keep(stored)
  })
  const change = (next: SetStateAction<T>) => {
    const data = next instanceof Function ? next(latest.current.value) : next
    keep({ value: data, expired: false })
    const timed: Timed<T> = { data, timestamp: Date.now(), ttl }
    if (writeStored(key, timed)) announceStorageChange()
  }
  const clear = () => {
    keep({ value: initialValue, expired: false })
    removeStored(key)
    announceStorageChange()
  }
  return [reading.value, change, clear, reading.expired]
}

function read<T>(key: string, initialValue: T): Reading<T> {
  const stored = readStored<T | Timed<T>>(key)
  if (stored === undefined) return { value: initialValue, expired: false }
  if (!isTimed(stored)) return { value: stored, expired: false }
  if (Date.now() - stored.timestamp <= stored.ttl * 60_000) return { value: stored.data, expired: false }
  removeStored(key)
  return { value: initialValue, expired: true }
}

/** Other code may have left a plain value under the key; it has no age. */
function isTimed<T>(stored: T | Timed<T>): stored is Timed<T> {
  if (typeof stored !== 'object' || stored === null) return false
  return 'timestamp' in stored && 'ttl' in stored && !!stored.timestamp && !!stored.ttl
}
