import { useSyncExternalStore } from 'react'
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
const drafts = new Map<string, Draft>()
const listeners = new Set<() => void>()

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Whoever signs in after somebody finds none of it. */
export const draftKey = (userId: number, conversation: InboxConversation) =>
  `${userId} ${chatKey(conversation)}`

export const readDraft = (key: string): Draft => drafts.get(key) ?? EMPTY

export function changeDraft(key: string, change: Partial<Draft>): void {
  const next = { ...readDraft(key), ...change }
  if (next.text || next.isSending || next.isUploading) drafts.set(key, next)
  else drafts.delete(key)
  for (const listener of listeners) listener()
}

export const useDraft = (key: string): Draft => useSyncExternalStore(subscribe, () => readDraft(key))
