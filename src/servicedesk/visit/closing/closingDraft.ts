import { inStore } from '@/offline/queue/appDatabase'
import { currentUser } from '@/offline/queue/currentUser'
import type { ClosingForm } from '@/servicedesk/visit/closing/closingForm'

/** Of one user and one incident: phones change hands. */
export const draftKey = (incident: number) => `cierre/${currentUser().user}/${incident}`

/** Phones close the page while their camera is open: what was entered has to outlive it, photos included. */
export async function keepDraft(key: string, form: ClosingForm): Promise<void> {
  await inStore('offline_data', 'readwrite', store => store.put(form, key)).catch(() => undefined)
}

export async function readDraft(key: string): Promise<ClosingForm | undefined> {
  return inStore('offline_data', 'readonly', store => store.get(key)).catch(() => undefined)
}

export async function dropDraft(key: string): Promise<void> {
  await inStore('offline_data', 'readwrite', store => store.delete(key)).catch(() => undefined)
}
