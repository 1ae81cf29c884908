import { useState } from 'react'
import type { CentralAssistantMessage } from '@/callcentre/model/catalogues'
import { type HttpReply, request, serverMessage } from '@/lib/http'

const FAILED: CentralAssistantMessage = { role: 'error', content: 'Error al enviar mensaje' }

/** What was said with each assistant while the page is open. An answer goes to whoever was asked. */
export function useConversations() {
  const [said, setSaid] = useState<Record<number, CentralAssistantMessage[]>>({})
  const [isSending, setSending] = useState(false)
  const add = (assistant: number, entry: CentralAssistantMessage) =>
    setSaid(now => ({ ...now, [assistant]: [...(now[assistant] ?? []), entry] }))

  const send = async (assistantId: number, message: string) => {
    add(assistantId, { role: 'user', content: message })
    setSending(true)
    const url = route('admin.central.api.ai.assistants.message', { assistantId })
    add(assistantId, await request('POST', url, { body: { message } }).then(answerIn, () => FAILED))
    setSending(false)
  }
  return { conversation: (assistant: number) => said[assistant] ?? [], isSending, send }
}

export function answerIn({ ok, data }: Pick<HttpReply, 'ok' | 'data'>): CentralAssistantMessage {
  if (typeof data !== 'object' || data === null) return FAILED
  const { success, response, message } = data as { success?: unknown; response?: unknown; message?: unknown }
  if (!ok || success === false) return { role: 'error', content: serverMessage(data) ?? FAILED.content }
  const answer = response || message || data
  return { role: 'assistant', content: typeof answer === 'string' ? answer : JSON.stringify(answer) }
}
