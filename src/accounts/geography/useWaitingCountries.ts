import type { fieldsOf } from '@/accounts/geography/CountryFields'
import { usePendingEntries } from '@/offline/queue/pendingEntries'

type WaitingCountry = { data: ReturnType<typeof fieldsOf> } & (
  | { type: 'create' }
  | { type: 'update'; paisId: number }
)

/** Older clients keep what was written without a connection in a list of their own: from here on the queue sends it. */
export const useWaitingCountries = () =>
  usePendingEntries('paises_offline_queue', (country: WaitingCountry) =>
    country.type === 'update'
      ? { method: 'PUT', url: route('paises.update', country.paisId), data: country.data }
      : { method: 'POST', url: route('paises.store'), data: country.data },
  )
