import type { RouteParams } from 'ziggy-js'
import { call, type HttpOptions, request } from '@/lib/http'
import type { ChatReplies } from '@/messaging/model/chatRequests'

export const PATIENCE = 30_000

type Question = Pick<HttpOptions, 'query' | 'signal'> & { conversacion?: number }

/** The chat's operations under the names of one entrance; `base` is asked again at every request. */
export function chatServer(base: () => string) {
  /** The address of an operation. */
  const r = (op: string, params?: RouteParams<string>): string => route(`${base()}.${op}`, params)
  const addressOf = (op: keyof ChatReplies, conversacion?: number) =>
    r(op, conversacion ? { conversacion } : undefined)
  return {
    r,
    get: <Op extends keyof ChatReplies>(op: Op, { conversacion, ...options }: Question = {}) =>
      call<ChatReplies[Op]>('GET', addressOf(op, conversacion), { timeout: PATIENCE, ...options }),
    /** For reports, whose answers say nothing. */
    post: (op: keyof ChatReplies, conversacion?: number) =>
      request('POST', addressOf(op, conversacion), { timeout: PATIENCE }),
  }
}

export type ChatServer = ReturnType<typeof chatServer>
