import { router } from '@inertiajs/react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useAfterChange } from '@/accounts/geography/useAfterChange'
import { forgetWhenSent } from '@/offline/queue/forgetWhenSent'
import { isQueued } from '@/offline/queue/queuedPage'
import { processRequestQueue } from '@/offline/queue/replay'
import { remove } from '@/offline/queue/requestQueue'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'

const PAUSE = 1000
/** How long a returning user may take to go on with the form. */
const GRACE = 5000

type Situation = { isFinished: boolean; isOnline: boolean; draftKey: string }
type LaterDelivery = {
  /** The form is on its way as it stands, and no longer holds the queue back. */
  isDue: boolean
  /** For whoever goes on with the form or sends it: the queue lets go of it. */
  takeBack: () => void
}

/**
 * Hands a finished form to the queue while there is no connection, so that it is sent once, whichever screen is
 * open by then. If that is still the form's own, its user gets a moment to go on with it first.
 */
export function useLaterDelivery(
  url: string,
  fields: Record<string, string | number | boolean>,
  { isFinished, isOnline, draftKey }: Situation,
): LaterDelivery {
  const queued = useQueuedRequestsTo(url).find(({ forgets }) => forgets?.includes(draftKey))?.id
  const [held, setHeld] = useState<string>()
  const [isDue, setIsDue] = useState(false)
  // What an earlier visit of the form left behind, before the connection was back.
  useEffect(() => {
    if (queued && !isOnline) setHeld(queued)
  }, [queued, isOnline])

  useAfterChange(fields, isFinished && !isOnline && !queued, PAUSE, () =>
    router.post(url, fields, {
      onSuccess: page => {
        if (!isQueued(page)) return
        forgetWhenSent(page, draftKey)
        setHeld(page.requestId)
      },
    }),
  )
  useAfterChange(fields, isOnline && held !== undefined, GRACE, () => setIsDue(true))

  const send = useEffectEvent(() => void processRequestQueue())
  useEffect(() => {
    if (isDue) send()
  }, [isDue])

  return {
    isDue,
    takeBack: () => {
      if (held) void remove(held)
      setHeld(undefined)
      setIsDue(false)
    },
  }
}
