import { request } from '@/lib/http'
import { readStored, session, writeStored } from '@/lib/storage'
import { pageAtRest } from '@/offline/queue/pageAtRest'
import { mayReload } from '@/offline/queue/unsavedInput'
import { whenLost } from '@/ui/onDemand'
import { toast } from '@/ui/toast'

const RELOADED = 'reloaded-for-lost-part'
/** A file that is missing on the server too would have the page load for ever. */
const ONCE_IN_MS = 600_000

let isUnderWay = false

/**
 * Firefox remembers that a file of the client failed to load, and doesn't ask for it again; and a newer build may have
 * taken it away. With a connection the page then begins anew, once nothing on it would suffer.
 */
export function reloadForLostParts(): void {
  whenLost(async () => {
    if (isUnderWay || Date.now() - (readStored<number>(RELOADED, session) ?? 0) < ONCE_IN_MS) return
    isUnderWay = true
    const { ok = false } = await request('GET', '/api/app-version').catch(() => ({}) as { ok?: boolean })
    isUnderWay = ok
    if (!ok) return
    if (!mayReload())
      toast.warning('Una parte de esta página no cargó', {
        description: 'Recárgala para usarla.',
        action: { label: 'Recargar', onClick: () => location.reload() },
        duration: Number.POSITIVE_INFINITY,
      })
    await pageAtRest()
    writeStored(RELOADED, Date.now(), session)
    location.reload()
  })
}
