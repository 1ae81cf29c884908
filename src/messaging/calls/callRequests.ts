import { call } from '@/lib/http'
import type { CallAnswer, CallKind, ChatCall } from '@/messaging/model/chatCalls'
import type { CallReplies } from '@/messaging/model/chatRequests'
import { canGoAgain } from '@/offline/queue/judge'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'

/** `isLost`: perhaps the server has it all the same. */
type Answered<Data> = { data: Data } | { error: string; isLost: boolean }

const PATIENCE = 10_000
const pause = () => new Promise(resolve => setTimeout(resolve, 500))

/** People wait at both ends: a lost answer is asked for again, where the same key is the same call. */
async function post<Op extends keyof CallReplies>(
  url: string,
  body: Record<string, unknown> = {},
): Promise<Answered<CallReplies[Op]>> {
  const send = () => judgedCall<CallReplies[Op]>('POST', url, { body, timeout: PATIENCE, keepalive: true })
  const first = await send()
  const isToRepeat = first.kind === 'unanswered' && canGoAgain(first)
  const outcome = isToRepeat ? await pause().then(send) : first
  if (outcome.kind === 'recorded') return { data: outcome.data }
  return { error: complaintOf(outcome), isLost: outcome.kind === 'unanswered' }
}

/** What the server has to do with calls: it makes them ring and knows who took them. `base`: `chat.api` */
export const callRequests = (base: string) => ({
  start: (conversacion: number, tipo: CallKind) =>
    post<'llamar'>(route(`${base}.llamar`, { conversacion }), { tipo }),
  answer: (llamada: number, respuesta: CallAnswer) =>
    post<'responder-llamada'>(route(`${base}.responder-llamada`, { llamada }), { respuesta }),
  cancel: (llamada: number) => post<'cancelar-llamada'>(route(`${base}.cancelar-llamada`, { llamada })),
  /** What rings for this person, if anything does. Without an answer nobody knows: undefined. */
  ringing: async (): Promise<ChatCall | null | undefined> => {
    try {
      return (await call<CallReplies['llamada-entrante']>('GET', route(`${base}.llamada-entrante`))).llamada
    } catch {
      return undefined
    }
  },
})

export type CallRequests = ReturnType<typeof callRequests>
