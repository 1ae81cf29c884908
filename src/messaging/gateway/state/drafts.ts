import { keptInput } from '@/messaging/engine/composer/keptInput'
import type { Id } from '@/messaging/gateway/state/gatewayState'
import type { GatewayFileKind } from '@/messaging/model/messageKinds'

/** A file that didn't go out, and why. */
export type UnsentFile = { file: File; tipo: GatewayFileKind; reason: string }

export type Draft = {
  text: string
  /** What was written is on its way. */
  isSending: boolean
  /** So are so many files. */
  uploads: number
  unsent: readonly UnsentFile[]
  /** A first message of which nobody knows yet whether the server has it. */
  begun: { telefono: string; nombre?: string; mensaje: string } | null
}

export const NO_DRAFT: Draft = { text: '', isSending: false, uploads: 0, unsent: [], begun: null }

/** What is half written waits in its own conversation, also while the agent looks at another page. */
export const drafts = keptInput<Draft>('textmebot', NO_DRAFT)

/** Whoever signs in after somebody finds none of it. */
export const draftKey = (userId: number, id: Id) => `${userId} ${id}`

export function changeDraft(key: string, change: Partial<Draft>): void {
  const next = { ...drafts.read(key), ...change }
  const isEmpty = !next.text && !next.isSending && next.uploads === 0 && next.unsent.length === 0
  drafts.change(key, isEmpty ? NO_DRAFT : next)
}

/** A conversation got its real id while somebody wrote in it. */
export function moveDraft(from: string, to: string): void {
  const draft = drafts.read(from)
  if (draft === NO_DRAFT) return
  const { text } = drafts.read(to)
  drafts.change(from, NO_DRAFT)
  changeDraft(to, { ...draft, text: [text, draft.text].filter(Boolean).join('\n') })
}
