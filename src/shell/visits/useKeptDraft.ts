import { useEffect, useEffectEvent } from 'react'
import { keepAtOnce } from '@/offline/typed/keptInput'
import { keepDraft, readDraft } from '@/shell/visits/keptDraft'

/**
 * Keeps what a form holds on the device once it `isChanged`, and hands over what an earlier page left there. Call
 * `dropDraft(place)` when the form has done its work.
 */
export function useKeptDraft<Draft>(
  place: string,
  draft: Draft,
  isChanged: boolean,
  onFound: (draft: Draft) => unknown,
): void {
  const found = useEffectEvent(onFound)
  useEffect(() => {
    let left = false
    void readDraft<Draft>(place).then(earlier => {
      if (earlier && !left) found(earlier)
    })
    return () => {
      left = true
      void keepAtOnce()
    }
  }, [place])

  useEffect(() => {
    if (isChanged) keepDraft(place, draft)
  }, [place, draft, isChanged])
}
