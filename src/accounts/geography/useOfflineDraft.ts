import { useEffect, useEffectEvent, useState } from 'react'
import { useAfterChange } from '@/accounts/geography/useAfterChange'
import { readStored, removeStored, writeStored } from '@/lib/storage'

type DraftedForm<Fields> = { data: Fields; isDirty: boolean; setData: (data: Fields) => void }

const PAUSE = 1000

/**
 * Keeps a form's fields in the browser while there is no connection. Once it is back the form itself holds them,
 * and the copy goes. Tells whether there is one.
 */
export function useOfflineDraft<Fields extends object>(
  key: string,
  form: DraftedForm<Fields>,
  isOnline: boolean,
): boolean {
  const [exists, setExists] = useState(false)

  const restore = useEffectEvent(() => {
    const draft = isOnline ? undefined : readStored<Fields>(key)
    if (!draft) return
    form.setData({ ...form.data, ...draft })
    setExists(true)
  })
  useEffect(() => restore(), [])

  useAfterChange(form.data, !isOnline && form.isDirty, PAUSE, () => setExists(writeStored(key, form.data)))
  useEffect(() => {
    if (!isOnline || !exists) return
    removeStored(key)
    setExists(false)
  }, [isOnline, exists, key])

  return exists
}
