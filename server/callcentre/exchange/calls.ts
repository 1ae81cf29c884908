import { callEnded } from '../centre/callEnded'
import { token } from './message'
import type { Telephone } from './telephone'

/** A call from its first ring on, for those who count and write down. */
export type ExchangeCall = {
  company: number
  uniqueid: string
  src: string
  dst: string
  /** Who called. */
  name: string
  startedAt: number
  answeredAt?: number
  /** Why nobody answered, in the words of SIP. */
  status?: number
}

const running = new Set<ExchangeCall>()

export const runningCalls = (company: number) => [...running].filter(call => call.company === company)

export function beginCall({ company = 0, extension = '', name }: Telephone, dst: string): ExchangeCall {
  const startedAt = Date.now()
  const call = {
    company,
    uniqueid: `${startedAt / 1000}.${token().slice(0, 4)}`,
    src: extension,
    dst,
    name,
    startedAt,
  }
  running.add(call)
  return call
}

export function noteAnswer(call: ExchangeCall | undefined, status: number) {
  if (!call || call.answeredAt) return
  if (status >= 300) call.status = status
  else if (status >= 200) call.answeredAt = Date.now()
}

/** Both sides say so; the first one counts. */
export function endCall(call: ExchangeCall | undefined) {
  if (call && running.delete(call)) callEnded(call)
}
