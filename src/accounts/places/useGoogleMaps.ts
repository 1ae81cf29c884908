/*
 * Loads the maps library with the key from the page's shared props and reports how that went as
 * one of three states. A failed load becomes a state with its message, so callers branch on status
 * and need no catch of their own.
 */
import { usePage } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { type GoogleRoot, loadGoogleMaps, setGoogleMapsApiKey } from '@/accounts/places/googleMaps'
import type { SharedPageProps } from '@/lib/page'

export type GoogleMapsState =
  { status: 'loading' } | { status: 'failed'; message: string } | { status: 'ready'; google: GoogleRoot }

/** The maps library for screens that draw on a map of their own. */
export function useGoogleMaps(): GoogleMapsState {
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  const [state, setState] = useState<GoogleMapsState>({ status: 'loading' })

  useEffect(() => {
    // Cleanup turns this false, so a load that settles after unmounting or a change of key no
    // longer sets the state.
    let isCurrent = true
    setGoogleMapsApiKey(googleMapsApiKey)
    loadGoogleMaps()
      .then((google): GoogleMapsState => ({ status: 'ready', google }))
      .catch((error: Error): GoogleMapsState => ({ status: 'failed', message: error.message }))
      .then(next => isCurrent && setState(next))
    return () => {
      isCurrent = false
    }
  }, [googleMapsApiKey])

  return state
}
