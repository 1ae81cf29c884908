import { markDraft, markedDrafts } from '@/messaging/conversations/draftMarker'
import type { Letter } from '@/messaging/engine/outbox'
import type { ChatMention, ChatMessage } from '@/messaging/model/chat'
import { currentUser } from '@/offline/queue/currentUser'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'

type ChatDraft = {
  text: string
  files: File[]
  /** The message that the next one answers. */
  respuestaA: ChatMessage | null
  /** Whoever was chosen from the list while typing. */
  picked: ChatMention[]
}

export const NO_DRAFT: ChatDraft = { text: '', files: [], respuestaA: null, picked: [] }

/** What is half written in a conversation waits there, whichever is open meanwhile. */
const drafts = keptInput<ChatDraft>('chat', NO_DRAFT)
export const useChatDraft = (conversation: number): ChatDraft => useKeptInput(drafts, String(conversation))
export const readDraft = (conversation: number): ChatDraft => drafts.read(String(conversation))

/** The lists of the staff chat tell of texts that were left. */
const isMarked = () => currentUser().user?.startsWith('staff/') ?? false

export function changeDraft(conversation: number, change: Partial<ChatDraft>): void {
  const before = readDraft(conversation)
  const next = { ...before, ...change }
  const isEmpty = !next.text && next.files.length === 0 && !next.respuestaA
  drafts.change(String(conversation), isEmpty ? NO_DRAFT : next)
  if (Boolean(next.text) !== Boolean(before.text) && isMarked()) markDraft(conversation, Boolean(next.text))
}

/** Marks outlive a sign-out, drafts don't. */
export async function forgetOldMarks(): Promise<void> {
  const marked = markedDrafts()
  if (marked.length === 0) return
  const left = new Set(await drafts.restoreAll())
  for (const conversation of marked) if (!left.has(String(conversation))) markDraft(conversation, false)
}

/** The next message of its conversation answers this one. */
export const replyTo = (message: ChatMessage): void =>
  changeDraft(message.conversacion_id, { respuestaA: message })

/** What couldn't be sent stands before anything written since. */
export function takeBack(
  conversation: number,
  { text, files }: Letter,
  respuestaA: ChatMessage | null = null,
): void {
  const draft = readDraft(conversation)
  changeDraft(conversation, {
    text: [text, draft.text].filter(Boolean).join('\n'),
    files: [...files, ...draft.files],
    respuestaA: draft.respuestaA ?? respuestaA,
  })
}
