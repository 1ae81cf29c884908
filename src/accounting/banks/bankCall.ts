import { request } from '@/lib/http'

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

/**
 * Speaks with the bank through the server. Fails only when no reply came. Its keys and passwords stay out of every
 * queue, and no second try of a login is taken for the first.
 */
export async function bankCall<More = object>(
  url: string,
  body: object,
  headers?: Record<string, string>,
): Promise<BankReply<More>> {
  const { data } = await request<BankReply<More>>('POST', url, { body, headers })
  if (typeof data !== 'object' || data === null) throw new Error('No llegó la respuesta del banco.')
  return data
}
