import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

/**
 * Deletes the record that a page shows, after a question: `usePageRemoval(route('crm.deals.destroy', id), 'el negocio Red')`.
 * `isLeaving`: the deletion waits for the connection. Until then the page only shows what goes.
 */
export function usePageRemoval(url: string, what: string) {
  const { busy, run } = useBusy<void>()
  const isLeaving = useQueuedRequestsTo(url).some(
    ({ method, failure }) => method === 'DELETE' && !failure?.refused,
  )
  const remove = () =>
    run(async () => {
      const title = `¿Eliminar ${what}?`
      if (!(await ask({ title, confirmText: 'Eliminar', variant: 'destructive' }))) return
      await write('DELETE', url, {}, { queuedAs: { title: `Eliminar ${what}` } })
    })
  return { remove: () => void remove(), busy, isLeaving }
}
