import { keptInput, useKeptInput } from '@/messaging/engine/composer/keptInput'
import { chatKey, type InboxConversation } from '@/messaging/model/officialInbox'

type Draft = {
  text: string
  /** What was written is on its way. */
  isSending: boolean
  /** So is a file. */
  isUploading: boolean
}

const EMPTY: Draft = { text: '', isSending: false, isUploading: false }

/** What is half written waits in its own conversation, also while the agent looks at another page. */
const drafts = keptInput('mensaje', EMPTY)

/** Whoever signs in after somebody finds none of it. */
export const draftKey = (userId: number, conversation: InboxConversation) =>
  `${userId} ${chatKey(conversation)}`

export const readDraft = drafts.read

export function changeDraft(key: string, change: Partial<Draft>): void {
  const next = { ...readDraft(key), ...change }
  drafts.change(key, next.text || next.isSending || next.isUploading ? next : EMPTY)
}

export const useDraft = (key: string): Draft => useKeptInput(drafts, key)
