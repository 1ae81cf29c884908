import { inStore } from '@/offline/queue/appDatabase'
import { currentUser } from '@/offline/queue/currentUser'

/** Of one user and one record, as in `draftKey('cierre', 103)`: phones change hands. */
export const draftKey = (what: string, ...record: (string | number)[]) =>
  [what, currentUser().user, ...record].join('/')

/** Phones close the page while their camera is open: what was entered has to outlive it, photos included. */
export async function keepDraft(key: string, draft: unknown): Promise<void> {
  await inStore('offline_data', 'readwrite', store => {
    const kept = store.put(draft, key)
    // A page that is being closed doesn't live to see it done.
    store.transaction.commit()
    return kept
  }).catch(() => undefined)
}

export async function readDraft<Draft>(key: string): Promise<Draft | undefined> {
  return inStore('offline_data', 'readonly', store => store.get(key)).catch(() => undefined)
}

export async function dropDraft(key: string): Promise<void> {
  await inStore('offline_data', 'readwrite', store => store.delete(key)).catch(() => undefined)
}
