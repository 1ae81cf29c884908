import { isElsewhere, request } from '@/lib/http'

/**
 * Posts, and gives the server's own complaint, `usual` where it has none, or nothing after a success. A broken server's
 * English words are no complaint, nor are those of a browser that got no answer.
 */
export async function postedError(url: string, usual: string, body?: FormData): Promise<string | undefined> {
  const reply = await request<{ success?: boolean; error?: unknown } | undefined>('POST', url, {
    body,
  }).catch(() => undefined)
  if (!reply) return usual
  if (reply.ok && !isElsewhere(reply) && reply.data?.success !== false) return undefined
  const error = reply.data?.error
  return typeof error === 'string' && error ? error : usual
}
