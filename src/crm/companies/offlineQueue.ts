import { useEffect } from 'react'
import type { CompanyFields } from '@/crm/companies/companyFields'
import { readOwn, removeOwn, writeOwn } from '@/lib/storage'
import { onQueueChange, readQueue } from '@/offline/queue/requestQueue'

const KEY = 'crm_empresas_offline_queue'

type CompanyWrite = { type: 'create' } | { type: 'update'; empresaId: number }

/** A company that was saved without a connection. The request queue delivers it; this list says what is on its way. */
export type CompanyOfflineQueueEntry = CompanyWrite & {
  id: number
  data: Partial<Omit<CompanyFields, 'logo'>>
  timestamp: string
  /** Of the request that brings it to the server, with its logo. */
  requestId: string
}

const entries = () => readOwn<CompanyOfflineQueueEntry[]>(KEY) ?? []

function keep(list: CompanyOfflineQueueEntry[]): void {
  if (list.length === 0) removeOwn(KEY)
  // What waits outlives the sign-out, as its request does.
  else writeOwn(KEY, list, { outlivesSignOut: true })
}

export function noteWaiting(
  write: CompanyWrite,
  { logo: _, ...data }: Partial<CompanyFields>,
  requestId: string,
) {
  const now = new Date()
  keep([...entries(), { id: now.getTime(), ...write, data, timestamp: now.toISOString(), requestId }])
}

/** Strikes out the companies that the server has by now. */
async function settleWaiting(): Promise<void> {
  // Before the queue: an entry is noted after its request, so one without a request then has been sent.
  const asked = entries()
  if (asked.length === 0) return
  const waiting = new Set((await readQueue()).map(({ id }) => id))
  const sent = new Set(asked.map(({ requestId }) => requestId).filter(id => !waiting.has(id)))
  if (sent.size > 0) keep(entries().filter(({ requestId }) => !sent.has(requestId)))
}

/** For the screens of companies: keeps the list in step with the queue. */
export function useWaitingCompanies(): void {
  useEffect(() => {
    const settle = () => void settleWaiting().catch(() => undefined)
    settle()
    return onQueueChange(settle)
  }, [])
}
