import type { Position } from '@/accounts/model/positions'
import type { PaginatedData } from '@/lib/page'
import { appendStored, writeStored } from '@/lib/storage'
import { usePendingEntries } from '@/offline/queue/pendingEntries'

const DELETIONS = 'pending_cargo_deletions'

/**
 * Older clients keep this list, and what was deleted from it without a connection, under names of their own, and one may
 * run in the next window. New lists need none of it: the queue alone carries the deletion.
 */
export function useOlderClients() {
  usePendingEntries(DELETIONS, ({ id }: { id: number }) => ({
    method: 'DELETE',
    url: route('cargos.destroy', id),
    data: {},
  }))
  return {
    asksOffline: false,
    onQueued: ({ id }: Position, rest: PaginatedData<Position>, requestId: string) => {
      writeStored('cargos_data', rest)
      appendStored(DELETIONS, { id, timestamp: Date.now(), requestId })
      alert('Cargo eliminado localmente. Se sincronizará cuando regrese la conexión.')
    },
  }
}
