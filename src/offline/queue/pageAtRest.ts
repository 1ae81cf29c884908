import { queueAtRest } from '@/offline/queue/replay'
import { mayReload, reloadable } from '@/offline/queue/unsavedInput'
import { visitsAtRest } from '@/offline/queue/visits'

/** Before a reload that nobody asked for: it may cost neither what stands in a form nor the answer to a write. */
export async function pageAtRest(): Promise<void> {
  do {
    await reloadable()
    await queueAtRest()
    await visitsAtRest()
  } while (!mayReload())
}
