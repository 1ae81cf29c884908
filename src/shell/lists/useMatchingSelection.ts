import { useEffect, useRef, useState } from 'react'
import { useSelection } from '@/lib/useSelection'

/**
 * Chosen rows of a list, of one page or of all that match its filters. They belong to one question: once the filters
 * change, nothing stays chosen that the list no longer shows, and a late answer to "all that match" chooses nothing.
 */
export function useMatchingSelection(
  /** The filters as text: those that are set, and those that the rows were asked with. */
  question: string,
  /** Fetches the ids of all that match. What it fails with is told by itself. */
  findAll: (signal: AbortSignal) => Promise<number[]>,
) {
  const selection = useSelection()
  const [choosing, setChoosing] = useState(false)
  const [asked, setAsked] = useState(question)
  if (question !== asked) {
    setAsked(question)
    setChoosing(false)
    selection.clear()
  }

  const running = useRef<AbortController>(undefined)
  useEffect(() => () => running.current?.abort(), [question])

  const chooseAll = async () => {
    running.current?.abort()
    const asking = new AbortController()
    running.current = asking
    setChoosing(true)
    const ids = await findAll(asking.signal).catch(() => undefined)
    if (asking.signal.aborted) return
    setChoosing(false)
    if (ids) selection.replace(ids)
  }
  return { selection, chooseAll, choosing }
}
