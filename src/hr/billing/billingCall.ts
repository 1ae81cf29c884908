import { type HttpReply, isElsewhere, request } from '@/lib/http'
import { type KnownBy, keyOfTries } from '@/shell/forms/keyOfTries'
import { toast } from '@/ui/toast'

type Reply = { success?: boolean; message?: string }
export type BillingOutcome<Data> =
  | { kind: 'done'; data: Data }
  /** The server said no in its own words, or failed, or never answered. */
  | { kind: 'refused' | 'failed' | 'unanswered' }

const STATUSES: Record<number, string> = {
  419: 'Sesión expirada. Recarga la página.',
  403: 'No tienes permisos para esta acción.',
}

/** A call of the billing page, which tells how it ended. A second try of what got no answer is known as one. */
export async function billingCall<Data extends object>(
  method: 'POST' | 'DELETE',
  url: string,
  body: object | undefined,
  fallback: string,
  known?: KnownBy,
): Promise<BillingOutcome<Data>> {
  const tries = keyOfTries({ method, url, data: body }, known)
  let reply: HttpReply<(Data & Reply) | null>
  try {
    reply = await request(method, url, { body, headers: tries.headers })
  } catch (failure) {
    const reason = failure instanceof Error && failure.message
    toast.error(`Error de conexión: ${reason || 'desconocido'}`)
    return { kind: 'unanswered' }
  }
  const { ok, status, data } = reply
  tries.end({ kind: ok && data?.success ? 'recorded' : 'refused' })
  if (!ok) {
    toast.error(STATUSES[isElsewhere(reply) ? 419 : status] ?? `Error del servidor (${status})`)
    return { kind: 'failed' }
  }
  if (!data?.success) {
    toast.error(data?.message || fallback)
    return { kind: 'refused' }
  }
  if (data.message) toast.success(data.message)
  return { kind: 'done', data }
}
