import type { CountryFormFields } from '@/accounts/geography/CountryFields'
import { appendStored, readStored, removeStored, writeStored } from '@/lib/storage'
import { currentUser } from '@/offline/queue/currentUser'
import { isQueued } from '@/offline/queue/queuedPage'
import { processRequestQueue } from '@/offline/queue/replay'
import { readQueue } from '@/offline/queue/requestQueue'
import { appToast } from '@/ui/toast'

const KEY = 'paises_offline_queue'

type CountryWrite = { type: 'create' } | { type: 'update'; paisId: number }
type WaitingCountry = CountryWrite & {
  id: number
  data: CountryFormFields
  timestamp: string
  /** The router's queue sends it, under the user who made it. */
  requestId: string
}

/** In `onSuccess` of a write that waits: lists the country among those to be sent. */
export function noteWaiting(page: object, write: CountryWrite, data: CountryFormFields): void {
  if (!isQueued(page)) return
  const now = new Date()
  const { requestId } = page
  appendStored(KEY, { id: now.getTime(), ...write, data, timestamp: now.toISOString(), requestId })
}

const listed = (): WaitingCountry[] => {
  const entries = readStored<WaitingCountry[]>(KEY)
  return Array.isArray(entries) ? entries : []
}

/** Strikes out the countries that the server has by now, and counts those of the present user that it hasn't. */
export async function countWaiting(): Promise<number> {
  const asked = listed()
  if (asked.length === 0) return 0
  const requests = new Map((await readQueue()).map(request => [request.id, request]))
  const sent = new Set(asked.map(({ requestId }) => requestId).filter(id => !requests.has(id)))
  // Read again: another country may have joined meanwhile.
  const left = listed().filter(({ requestId }) => !sent.has(requestId))
  if (left.length === 0) removeStored(KEY)
  else if (sent.size > 0) writeStored(KEY, left)

  const { user, tenant } = currentUser()
  return asked.filter(({ requestId }) => {
    const request = requests.get(requestId)
    return request?.user === user && request?.tenant === tenant
  }).length
}

/** Has the waiting countries sent, and says how it went. */
export async function sendWaitingCountries(): Promise<void> {
  const count = await countWaiting()
  if (count === 0) return
  const toast = appToast.loading(`Sincronizando ${count} países pendientes...`)
  await processRequestQueue()
  const left = await countWaiting()
  appToast.dismiss(toast)
  if (left === 0) appToast.success('Sincronización completada')
  else appToast.warning('Quedan países por enviar', 'Siguen guardados en este dispositivo.')
}
