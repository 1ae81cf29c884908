import { useEffect } from 'react'
import { useUser } from '@/lib/useUser'
import { forgetOthersTexts } from '@/messaging/engine/composer/storedTexts'

/** Unsent texts of the staff chat don't wait for the next person until he opens the chat. */
export default function ForgetDrafts() {
  const user = useUser()?.id
  useEffect(() => {
    if (user) forgetOthersTexts()
  }, [user])
  return null
}
