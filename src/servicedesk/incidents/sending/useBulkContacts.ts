/*
 * Loads the contacts of many incidents in batches while the caller is open, and gives out what has
 * come so far. Each batch owns one slot in `blocks`, so the result follows the order of the
 * batches however the answers arrive. Closing, other ids or a reload abort the requests under way;
 * while open, a new run starts from empty slots.
 */
import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import { hasMobile, sixAtATime, type TemplateContact } from '@/servicedesk/incidents/sending/templateContacts'

export type IncidentContacts = {
  id: number
  incidente: string
  nombre_fantasia?: string | null
  codigo_comercio: string
  /** Nothing until they are loaded. */
  contactos?: TemplateContact[]
}

/** The first ones are there at once; the others come while somebody reads. */
const BATCH = 50

/** The people of many incidents, wherever in the list those stand. Deleted incidents are left out. */
export function useBulkContacts(isOpen: boolean, ids: readonly number[]) {
  // As text, an equal list of ids in a new array is the same question and does not start the
  // loading again.
  const question = isOpen ? JSON.stringify(ids) : null
  const [loaded, setLoaded] = useState<{
    question: string | null
    blocks: (IncidentContacts[] | undefined)[]
  }>()
  const [failed, setFailed] = useState(false)
  const [tries, setTries] = useState(0)

  useEffect(() => {
    if (question === null) return
    const asking = new AbortController()
    const { signal } = asking
    const all: number[] = JSON.parse(question)
    // 120 ids make three batches of 50, 50 and 20. An empty list makes none, and `isComplete` then
    // stays false.
    const batches = Array.from({ length: Math.ceil(all.length / BATCH) }, (_, index) => ({
      index,
      ids: all.slice(index * BATCH, (index + 1) * BATCH),
    }))
    setLoaded({ question, blocks: batches.map(() => undefined) })
    setFailed(false)
    const load = async ({ index, ids }: (typeof batches)[number]) => {
      if (signal.aborted) return
      const { incidentes } = await call<{ incidentes: IncidentContacts[] }>(
        'POST',
        route('qpl.incidentes.whatsapp-oficial.contactos'),
        { body: { incidente_ids: ids }, signal },
      )
      const block = incidentes.map(one => ({ ...one, contactos: one.contactos?.filter(hasMobile) }))
      if (signal.aborted) return
      setLoaded(now => now && { ...now, blocks: now.blocks.with(index, block) })
    }
    void sixAtATime(batches, load).catch(() => signal.aborted || setFailed(true))
    return () => asking.abort()
  }, [question, tries])

  // For one render after the ids change, `loaded` still belongs to the former question; its people
  // must not show under the new one.
  const blocks = loaded?.question === question ? loaded.blocks : []
  return {
    incidentes: blocks.flatMap(block => block ?? []),
    isComplete: blocks.length > 0 && !blocks.includes(undefined),
    failed,
    reload: () => setTries(tries + 1),
  }
}
