import { usePage } from '@inertiajs/react'
import { useEffect } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { forgetOthersTexts } from '@/messaging/engine/composer/storedTexts'

/** Unsent texts of the staff chat don't wait for the next person until he opens the chat. */
export default function ForgetDrafts() {
  const user = usePage<SharedPageProps>().props.auth?.user?.id
  useEffect(() => {
    if (user) forgetOthersTexts()
  }, [user])
  return null
}
