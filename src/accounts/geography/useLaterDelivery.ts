import { useEffect, useEffectEvent } from 'react'
import { remove } from '@/offline/queue/requestQueue'
import { markUnsavedInput } from '@/offline/queue/unsavedInput'
import type { Waiting } from '@/shell/forms/useKeptForm'

const PAUSE = 1000
/** How long a returning person may take to go on with the form. */
const GRACE = 5000

type LaterForm = {
  isOnline: boolean
  fields: object
  changed: boolean
  kept?: 'queued' | 'draft'
  waiting?: Waiting
}

/**
 * Hands a finished form of `useOfflineForm` to the queue while there is no connection, so that it is sent once, whichever
 * screen is open by then. If that is still the form's own, its person gets a moment first. Returns the way to take it
 * back, for whoever goes on with it.
 */
export function useLaterDelivery(form: LaterForm, isFinished: boolean, send: () => void): () => void {
  const { isOnline, fields, changed, kept, waiting } = form
  const deliver = useEffectEvent(send)
  const isDue = isFinished && changed && !isOnline
  // Each change begins the pause anew.
  useEffect(() => {
    if (!isDue) return
    const timer = setTimeout(() => deliver(), PAUSE)
    return () => clearTimeout(timer)
  }, [isDue, fields])

  const isHeld = kept === 'queued'
  useEffect(() => {
    if (!isHeld) return
    const letGo = markUnsavedInput()
    const timer = isOnline ? setTimeout(letGo, GRACE) : undefined
    return () => {
      clearTimeout(timer)
      letGo()
    }
  }, [isHeld, isOnline])

  return () => {
    if (isHeld && waiting) void remove(waiting.id)
  }
}
