import { useRef, useState } from 'react'

/**
 * Photos are made small one after the other: twenty of a phone's camera at once would take all of its memory. `busy`
 * names the places that still wait for theirs.
 */
export function usePhotoQueue() {
  const [busy, setBusy] = useState<string[]>([])
  const last = useRef<Promise<unknown>>(Promise.resolve())

  const add = (place: string, work: () => Promise<void>) => {
    setBusy(places => [...places, place])
    last.current = last.current.then(work).finally(() => {
      setBusy(places => places.toSpliced(places.indexOf(place), 1))
    })
  }
  return { busy, add }
}
