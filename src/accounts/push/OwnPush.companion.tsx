import { useEffect } from 'react'
import { restorePush } from '@/accounts/push/ownPush'

/** Gives push notifications back to whoever has signed in again. */
export default function OwnPush() {
  useEffect(() => {
    restorePush().catch(() => undefined)
  }, [])
  return null
}
