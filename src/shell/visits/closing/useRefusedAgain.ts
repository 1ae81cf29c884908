import { useEffect, useEffectEvent } from 'react'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { readDraft } from '@/shell/visits/keptDraft'

type Closing = { touched: boolean; correct: (request: string) => Promise<void> }

/**
 * Whoever opens the form of a refused closing finds it as it was sent, unless something else was entered there since.
 * `place` is where the form keeps its draft.
 */
export function useRefusedAgain(refused: QueuedRequest | undefined, place: string, closing: Closing): void {
  const id = refused?.id
  const fill = useEffectEvent((request: string) => {
    if (!closing.touched) void closing.correct(request)
  })
  useEffect(() => {
    if (!id) return
    let left = false
    void readDraft(place).then(draft => {
      if (!left && !draft) fill(id)
    })
    return () => {
      left = true
    }
  }, [id, place])
}
