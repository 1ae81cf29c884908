import { keptInput } from '@/offline/typed/keptInput'
import { isOlderDraft } from '@/offline/typed/keptNames'

export { draftKey } from '@/offline/typed/keptNames'

const drafts = keptInput<unknown>('visita', null, { guardsItself: true })

/** Phones close the page while their camera is open: what was entered has to outlive it, photos included. */
export const keepDraft = (key: string, draft: unknown): void => drafts.change(key, draft)

export async function readDraft<Draft>(key: string): Promise<Draft | undefined> {
  await drafts.restore(key, other => isOlderDraft(other, key))
  return (drafts.read(key) as Draft | null) ?? undefined
}

export const dropDraft = (key: string): void => drafts.change(key, null)
