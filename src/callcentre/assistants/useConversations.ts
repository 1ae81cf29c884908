import { useState } from 'react'
import type { CentralAssistantMessage } from '@/callcentre/model/catalogues'
import { type HttpReply, request, serverMessage } from '@/lib/http'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'

const FAILED: CentralAssistantMessage = { role: 'error', content: 'Error al enviar mensaje' }

type Conversation = { entries: CentralAssistantMessage[]; isSending: boolean }
const EMPTY: Conversation = { entries: [], isSending: false }

const questions = keptInput('pregunta', '')

/** What was said with each assistant while the page is open, and what is still being typed to the chosen one. */
export function useConversations(chosen: number | undefined) {
  const typed = useKeptInput(questions, String(chosen))
  const [known, setKnown] = useState<Record<number, Conversation>>({})
  const edit = (assistant: number, change: (now: Conversation) => Partial<Conversation>) =>
    setKnown(all => {
      const now = all[assistant] ?? EMPTY
      return { ...all, [assistant]: { ...now, ...change(now) } }
    })

  /** The answer goes to whoever was asked. */
  const send = async (assistantId: number) => {
    const place = String(assistantId)
    const message = questions.read(place).trim()
    if (!message || known[assistantId]?.isSending) return
    const question: CentralAssistantMessage = { role: 'user', content: message }
    edit(assistantId, ({ entries }) => ({ entries: [...entries, question], isSending: true }))
    questions.change(place, '')
    const url = route('admin.central.api.ai.assistants.message', { assistantId })
    const answer = await request('POST', url, { body: { message } }).then(answerIn, () => FAILED)
    edit(assistantId, ({ entries }) => ({ entries: [...entries, answer], isSending: false }))
    // What didn't get through can be sent again. After an answer in words the same question would get the same one.
    if (answer === FAILED && !questions.read(place)) questions.change(place, message)
  }
  return {
    conversation: (assistant: number) => known[assistant] ?? EMPTY,
    typed,
    type: (text: string) => questions.change(String(chosen), text),
    send,
  }
}

function answerIn({ ok, data }: Pick<HttpReply, 'ok' | 'data'>): CentralAssistantMessage {
  if (typeof data !== 'object' || data === null) return FAILED
  const { success, response, message } = data as { success?: unknown; response?: unknown; message?: unknown }
  if (!ok || success === false) {
    const reason = serverMessage(data)
    return reason ? { role: 'error', content: reason } : FAILED
  }
  const answer = response || message || data
  return { role: 'assistant', content: typeof answer === 'string' ? answer : JSON.stringify(answer) }
}
