import { useEffect, useEffectEvent, useState } from 'react'
import { readStored, removeStored, writeDraft } from '@/lib/storage'

/** What the copy is of: a record to come, or changes to one. */
export type CopyOf = { action: 'create' } | { action: 'edit'; id: number }

export type LocalCopy = {
  /** This browser holds a copy, from this visit or an earlier one. */
  exists: boolean
  keep(): void
  discard(): void
}

const PAUSE = 1000

/** Keeps a form's fields in the browser under a fixed key: a second after the last change while `active`, or at once by `keep`. */
export function useLocalCopy(key: string, fields: object, of: CopyOf, active: boolean): LocalCopy {
  const [exists, setExists] = useState(() => readStored(key) !== undefined)
  const keep = () => {
    setExists(writeDraft(key, { ...fields, ...of, timestamp: Date.now() }))
  }
  const keepLatest = useEffectEvent(keep)

  useEffect(() => {
    if (!active) return
    const timer = setTimeout(() => keepLatest(), PAUSE)
    return () => clearTimeout(timer)
  }, [fields, active])

  return {
    exists,
    keep,
    discard: () => {
      removeStored(key)
      setExists(false)
    },
  }
}
