import { router } from '@inertiajs/react'
import { sendWaiting } from '@/offline/connection/sendWaiting'
import { currentPage } from '@/offline/queue/currentUser'
import { inputSettled } from '@/offline/queue/unsavedInput'
import type { DatabaseManager } from '@/offline/store/databaseManager'
import { keptAt } from '@/offline/worker/copyOnScreen'
import { CONNECTION, toast } from '@/ui/toast'

/** Outlives the frame, which the answer to a replayed write may mount anew. */
let running = false
let cameBackMeanwhile = false

/** After time without a connection: what waits goes out, what is new comes in, and the user hears how it went. */
export async function catchUp(db: DatabaseManager | null): Promise<void> {
  if (running) {
    cameBackMeanwhile = true
    return
  }
  running = true
  toast.info('Sincronizando datos pendientes...', { id: CONNECTION, description: undefined, duration: 2000 })
  try {
    const queue = await sendWaiting()
    const store = await synchronise(db)
    report({
      synced: queue.processed + store.synced,
      failed: queue.failed + store.failed,
      pending: queue.signedOut ? 0 : (queue.pending ?? 0),
    })
    void inputSettled().then(renewCopy)
  } catch {
    toast.error('Error al sincronizar datos pendientes')
  } finally {
    running = false
  }
  if (cameBackMeanwhile) {
    cameBackMeanwhile = false
    await retry()
  }
}

/** Once more without announcing it: only what gets through is told. */
export async function retry(): Promise<void> {
  if (running) return
  const { processed } = await sendWaiting()
  report({ synced: processed, failed: 0, pending: 0 })
}

/** A page from the device's own copies says what was true some time ago. */
function renewCopy(): void {
  if (keptAt(currentPage()) !== undefined) router.reload()
}

const NOTHING = { synced: 0, failed: 0 }

async function synchronise(db: DatabaseManager | null): Promise<typeof NOTHING> {
  const result = await db?.sync().catch(() => undefined)
  if (!result || result.skipped || result.offline) return NOTHING
  const { pushed, pulled, conflicts } = result
  const updated = pulled.inserted + pulled.updated
  if (updated > 0) {
    toast.info(`📥 ${updated} ${updated === 1 ? 'registro actualizado' : 'registros actualizados'}`, {
      duration: 3000,
    })
  }
  if (conflicts > 0) {
    toast.warning(`⚠️ ${conflicts} ${conflicts === 1 ? 'conflicto detectado' : 'conflictos detectados'}`, {
      duration: 5000,
      action: { label: 'Ver', onClick: showConflicts },
    })
  }
  return { synced: pushed.success, failed: pushed.failed }
}

function report({ synced, failed, pending }: { synced: number; failed: number; pending: number }): void {
  const actions = (count: number) => `${count} ${count === 1 ? 'acción' : 'acciónes'}`
  const options = { duration: 5000 }
  if (synced > 0)
    toast.success(`✅ ${actions(synced)} ${synced === 1 ? 'sincronizada' : 'sincronizadas'}`, options)
  if (failed > 0) toast.error(`⚠️ ${actions(failed)} fallaron`, options)
  if (pending > 0)
    toast.warning(`📝 ${actions(pending)} ${pending === 1 ? 'pendiente' : 'pendientes'}`, options)
}

/** As a page of its own, so that nothing of the present one stays. */
export function showConflicts(): void {
  window.location.assign('/offline/conflicts')
}
