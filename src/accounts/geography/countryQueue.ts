import type { CountryFormFields } from '@/accounts/geography/CountryFields'
import { appendStored } from '@/lib/storage'
import { currentUser } from '@/offline/queue/currentUser'
import { settlePending } from '@/offline/queue/pendingEntries'
import { isQueued } from '@/offline/queue/queuedPage'
import { processRequestQueue } from '@/offline/queue/replay'
import { type NewRequest, readQueue } from '@/offline/queue/requestQueue'
import { appToast } from '@/ui/toast'

const KEY = 'paises_offline_queue'

type CountryWrite = { type: 'create' } | { type: 'update'; paisId: number }
type WaitingCountry = CountryWrite & { id: number; data: CountryFormFields; timestamp: string }

/** In `onSuccess` of a write that waits: lists the country among those to be sent. */
export function noteWaiting(page: object, write: CountryWrite, data: CountryFormFields): void {
  if (!isQueued(page)) return
  const now = new Date()
  const { requestId } = page
  appendStored(KEY, { id: now.getTime(), ...write, data, timestamp: now.toISOString(), requestId })
}

/** Strikes out the countries that the server has by now, and counts those of the present user that go out by themselves. */
export async function countWaiting(): Promise<number> {
  const listed = new Set((await settlePending(KEY, toRequest)).map(({ requestId }) => requestId))
  if (listed.size === 0) return 0
  const { user, tenant } = currentUser()
  return (await readQueue()).filter(
    request =>
      listed.has(request.id) &&
      request.user === user &&
      request.tenant === tenant &&
      !request.failure?.refused,
  ).length
}

const toRequest = (country: WaitingCountry): NewRequest =>
  country.type === 'create'
    ? { method: 'POST', url: route('paises.store'), data: country.data }
    : { method: 'PUT', url: route('paises.update', country.paisId), data: country.data }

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
