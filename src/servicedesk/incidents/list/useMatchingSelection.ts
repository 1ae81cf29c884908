import { useEffect, useRef, useState } from 'react'
import { call } from '@/lib/http'
import { useSelection } from '@/lib/useSelection'

/**
 * The chosen incidents. They belong to one question: once the filters change, nothing stays chosen that the list no
 * longer shows, and a late answer to "all that match" chooses nothing.
 */
export function useMatchingSelection(question: string, inForce: Record<string, string>, pageIds: number[]) {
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
    const { signal } = asking
    setChoosing(true)
    const reply = await call<{ todos_ids?: unknown }>('GET', route('qpl.incidentes.todos-ids'), {
      query: inForce,
      signal,
    }).catch(() => undefined)
    if (signal.aborted) return
    setChoosing(false)
    selection.replace(Array.isArray(reply?.todos_ids) ? reply.todos_ids : pageIds)
    if (!reply) alert('Error al obtener todos los incidentes. Se seleccionaron solo los de esta página.')
  }
  return { selection, chooseAll, choosing }
}
