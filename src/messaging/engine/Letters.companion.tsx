import { useEffect } from 'react'
import { useUser } from '@/lib/useUser'
import { forgetOldMarks } from '@/messaging/engine/composer/drafts'
import { watchLetters } from '@/messaging/engine/outbox'

/** Messages that an earlier page or a lost connection left unsent go out, whichever screen is open. */
export default function Letters() {
  const user = useUser()?.id
  useEffect(() => {
    if (!user) return
    watchLetters()
    void forgetOldMarks()
  }, [user])
  return null
}
