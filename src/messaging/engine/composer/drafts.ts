import { useEffect } from 'react'
import { keptInput, useKeptInput } from '@/messaging/engine/composer/keptInput'
import { storedText, storeText } from '@/messaging/engine/composer/storedTexts'
import type { ChatMention, ChatMessage } from '@/messaging/model/chat'
import { currentUser } from '@/offline/queue/currentUser'

type ChatDraft = {
  text: string
  files: File[]
  /** The message that the next one answers. */
  respuestaA: ChatMessage | null
  /** Whoever was chosen from the list while typing. */
  picked: ChatMention[]
}

const NO_DRAFT: ChatDraft = { text: '', files: [], respuestaA: null, picked: [] }

const drafts = keptInput<ChatDraft>('chat', NO_DRAFT)

/** Whoever signs in after somebody finds none of it. */
const keyOf = (conversation: number) => `${currentUser().user} ${conversation}`
/** Texts of the staff chat outlive the page. */
const isStored = () => currentUser().user?.startsWith('staff/') ?? false

export const readDraft = (conversation: number): ChatDraft => drafts.read(keyOf(conversation))

export function changeDraft(conversation: number, change: Partial<ChatDraft>): void {
  const before = readDraft(conversation)
  const next = { ...before, ...change }
  const isEmpty = !next.text && next.files.length === 0 && !next.respuestaA
  drafts.change(keyOf(conversation), isEmpty ? NO_DRAFT : next)
  if (next.text !== before.text && isStored()) storeText(conversation, next.text)
}

/** The next message of its conversation answers this one. */
export const replyTo = (message: ChatMessage): void =>
  changeDraft(message.conversacion_id, { respuestaA: message })

/** What couldn't be sent stands before anything written since. */
export function giveBack(conversation: number, unsent: Partial<ChatDraft>): void {
  const { text, files, respuestaA, picked } = readDraft(conversation)
  changeDraft(conversation, {
    text: [unsent.text, text].filter(Boolean).join('\n'),
    files: [...(unsent.files ?? []), ...files],
    respuestaA: unsent.respuestaA ?? respuestaA,
    picked: [...(unsent.picked ?? []), ...picked],
  })
}

/** For files dropped on the messages: they go out at once, or wait in the composer. */
export const sendDropped =
  (conversation: number, send: (files: File[]) => Promise<unknown>) =>
  async (files: File[]): Promise<void> => {
    if (!(await send(files))) giveBack(conversation, { files })
  }

/** What is half written in a conversation waits there, whichever is open meanwhile. */
export function useChatDraft(conversation: number): ChatDraft {
  const draft = useKeptInput(drafts, keyOf(conversation))
  useEffect(() => {
    const text = isStored() ? storedText(conversation) : ''
    if (text && !readDraft(conversation).text) changeDraft(conversation, { text })
  }, [conversation])
  return draft
}
