import { useState } from 'react'
import type { CentralAssistantMessage } from '@/callcentre/model/catalogues'
import { type HttpReply, request, serverMessage } from '@/lib/http'

const FAILED: CentralAssistantMessage = { role: 'error', content: 'Error al enviar mensaje' }

type Conversation = { entries: CentralAssistantMessage[]; typed: string; isSending: boolean }
const EMPTY: Conversation = { entries: [], typed: '', isSending: false }

/** What was said with each assistant while the page is open, and what is still being typed to them. */
export function useConversations() {
  const [known, setKnown] = useState<Record<number, Conversation>>({})
  const edit = (assistant: number, change: (now: Conversation) => Partial<Conversation>) =>
    setKnown(all => {
      const now = all[assistant] ?? EMPTY
      return { ...all, [assistant]: { ...now, ...change(now) } }
    })

  /** The answer goes to whoever was asked. */
  const send = async (assistantId: number) => {
    const { typed, isSending } = known[assistantId] ?? EMPTY
    const message = typed.trim()
    if (!message || isSending) return
    const question: CentralAssistantMessage = { role: 'user', content: message }
    edit(assistantId, ({ entries }) => ({ entries: [...entries, question], typed: '', isSending: true }))
    const url = route('admin.central.api.ai.assistants.message', { assistantId })
    const answer = await request('POST', url, { body: { message } }).then(answerIn, () => FAILED)
    edit(assistantId, ({ entries, typed }) => ({
      entries: [...entries, answer],
      // What didn't get through can be sent again.
      typed: answer.role === 'error' && !typed ? message : typed,
      isSending: false,
    }))
  }
  return {
    conversation: (assistant: number) => known[assistant] ?? EMPTY,
    type: (assistant: number, typed: string) => edit(assistant, () => ({ typed })),
    send,
  }
}

function answerIn({ ok, data }: Pick<HttpReply, 'ok' | 'data'>): CentralAssistantMessage {
  if (typeof data !== 'object' || data === null) return FAILED
  const { success, response, message } = data as { success?: unknown; response?: unknown; message?: unknown }
  if (!ok || success === false) return { role: 'error', content: serverMessage(data) ?? FAILED.content }
  const answer = response || message || data
  return { role: 'assistant', content: typeof answer === 'string' ? answer : JSON.stringify(answer) }
}
