import { useEffect, useEffectEvent } from 'react'
import { keepDraft, readDraft } from '@/shell/visits/keptDraft'

const PAUSE_MS = 400

/**
 * Keeps what a form holds on the device once it `isChanged`, and hands over what an earlier page left there. Call
 * `dropDraft(place)` when the form has done its work.
 */
export function useKeptDraft<Draft>(
  place: string,
  draft: Draft,
  isChanged: boolean,
  onFound: (draft: Draft) => void,
): void {
  const found = useEffectEvent(onFound)
  useEffect(() => {
    let left = false
    void readDraft<Draft>(place).then(earlier => {
      if (earlier && !left) found(earlier)
    })
    return () => {
      left = true
    }
  }, [place])

  useEffect(() => {
    if (!isChanged) return
    let isKept = false
    const keep = () => {
      if (!isKept) void keepDraft(place, draft)
      isKept = true
    }
    const timer = setTimeout(keep, PAUSE_MS)
    // A page that goes takes what was entered last with it.
    document.addEventListener('visibilitychange', keep)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', keep)
    }
  }, [place, draft, isChanged])
}
