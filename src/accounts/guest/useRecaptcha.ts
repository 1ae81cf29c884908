import { useEffect, useRef } from 'react'
import type { AskToken } from '@/accounts/guest/recaptcha'

/** The invisible widget's place, and what asks it for a token once it is ready. Without a site key nothing loads. */
export function useRecaptcha(siteKey: string | null) {
  const place = useRef<HTMLDivElement>(null)
  const askToken = useRef<AskToken>(null)

  useEffect(() => {
    if (!siteKey) return
    const widget = import('@/accounts/guest/recaptcha').then(({ placeRecaptcha }) =>
      placeRecaptcha(place.current!, siteKey),
    )
    widget.then(
      ask => {
        askToken.current = ask
      },
      // The next attempt to sign in finds no widget and says so.
      () => undefined,
    )
    return () => {
      askToken.current = null
    }
  }, [siteKey])

  return { place, askToken }
}
