import { useState } from 'react'
import { readStored, removeStored, writeStored } from '@/lib/storage'

type TimedDraft<Fields> = {
  /** What an earlier visit left, as it was when the screen opened. */
  found?: Fields
  savedAt?: Date
  keep: (fields: Fields) => void
  forget: () => void
  keys: [draft: string, time: string]
}

/** A draft that remembers when it was saved. One that is older than `since` is of no use. */
export function useTimedDraft<Fields extends object>(key: string, since?: string): TimedDraft<Fields> {
  const timeKey = `${key}_timestamp`
  const [found] = useState(() => {
    const time = readStored<string>(timeKey)
    const fields = readStored<Fields>(key)
    const isStale = time !== undefined && since !== undefined && time < since
    return fields && !isStale ? { fields, savedAt: time ? new Date(time) : undefined } : undefined
  })
  const [savedAt, setSavedAt] = useState(found?.savedAt)
  return {
    found: found?.fields,
    savedAt,
    keep: fields => {
      const now = new Date()
      writeStored(key, fields)
      writeStored(timeKey, now.toISOString())
      setSavedAt(now)
    },
    forget: () => {
      removeStored(key)
      removeStored(timeKey)
      setSavedAt(undefined)
    },
    keys: [key, timeKey],
  }
}
