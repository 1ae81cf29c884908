import { keptInput, useKeptInput } from '@/offline/typed/keptInput'

/** What is half written waits in its own conversation, by `chatKey`. */
export const drafts = keptInput('mensaje', '')
export const useDraft = (key: string): string => useKeptInput(drafts, key)
