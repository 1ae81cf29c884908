import { isElsewhere, request, serverMessage } from '@/lib/http'
import { tellEndedSession } from '@/shell/forms/endedSession'

/** What every bank call answers, whatever its HTTP status. */
export type BankReply<More = object> = {
  status?: string
  error?: string
  message?: string
  session_key?: string
  /** Of the verification that the bank asks for. */
  field?: string
  context?: string
} & Partial<More>

/** Banks take their time, but nobody waits forever, in ms. */
const PATIENCE = 90_000

/**
 * Speaks with the bank through the server. Fails only when no reply came. Its keys and passwords stay out of every
 * queue, and no second try of a login is taken for the first.
 */
export async function bankCall<More = object>(
  url: string,
  body: object,
  headers?: Record<string, string>,
): Promise<BankReply<More>> {
  const reply = await request<BankReply<More>>('POST', url, { body, headers, timeout: PATIENCE })
  const { data, status } = reply
  if (status === 401 || (isElsewhere(reply) && /\/login($|[?#])/.test(reply.url))) tellEndedSession(false)
  if (typeof data !== 'object' || data === null) throw new Error('No llegó la respuesta del banco.')
  // Without a status it isn't the bank that speaks, but the server, which may have refused the call.
  return data.status === undefined ? { ...data, message: undefined, error: serverMessage(data) } : data
}
