import { fieldErrors } from '@/lib/fieldErrors'
import { type HttpReply, isElsewhere, request } from '@/lib/http'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import { keyOfTries } from '@/shell/forms/keyOfTries'
import { REGISTERED } from '@/shell/forms/registered'
import { triedOnce } from '@/shell/forms/secondTry'
import { toast } from '@/ui/toast'

type Reply = { success?: boolean; message?: string; errors?: unknown }
export type BillingOutcome<Data> =
  | { kind: 'done'; data: Data }
  /** The server said no in its own words, or failed, or never answered. */
  | { kind: 'refused' | 'failed' | 'unanswered' }

const STATUSES: Record<number, string> = {
  419: 'Sesión expirada. Recarga la página.',
  403: 'No tienes permisos para esta acción.',
}

/**
 * A call of the billing page, which tells how it ended. A second try of what got no answer is known as one; with the
 * `filling` of its form also where something was corrected between.
 */
export async function billingCall<Data extends object>(
  method: 'POST' | 'DELETE',
  url: string,
  body: object | undefined,
  fallback: string,
  filling?: string,
): Promise<BillingOutcome<Data>> {
  let hasFailed = false
  const no = (error: string) => ({ kind: 'refused', errors: { error }, isTold: false, data: {} }) as const
  const judge = (reply: HttpReply<(Data & Reply) | null>): CallOutcome<Data & Reply> => {
    const { ok, status, data } = reply
    const errors = fieldErrors(data?.errors)
    if (data && REGISTERED.text in errors) return { ...no(''), errors, data }
    hasFailed = !ok
    if (!ok) return no(STATUSES[isElsewhere(reply) ? 419 : status] ?? `Error del servidor (${status})`)
    return data?.success ? { kind: 'recorded', data } : no(data?.message || fallback)
  }
  const outcome = await triedOnce<CallOutcome<Data & Reply>>(
    filling,
    async filling => {
      const tries = keyOfTries({ method, url, data: body }, { filling })
      const outcome = await request<(Data & Reply) | null>(method, url, {
        body,
        headers: tries.headers,
      }).then(judge, unanswered)
      tries.end(outcome)
      return outcome
    },
    // As if the first answer had come late.
    async ({ data }) => ({
      kind: 'recorded',
      data: (data as Record<string, unknown>)[REGISTERED.answer] as Data & Reply,
    }),
  )
  if (outcome.kind === 'recorded') {
    if (outcome.data.message) toast.success(outcome.data.message)
    return { kind: 'done', data: outcome.data }
  }
  if (outcome.kind !== 'refused') {
    toast.error(outcome.kind === 'unanswered' ? outcome.cause : STATUSES[419]!)
    return { kind: 'unanswered' }
  }
  if (!outcome.isTold) toast.error(Object.values(outcome.errors)[0] || fallback)
  return { kind: hasFailed ? 'failed' : 'refused' }
}

function unanswered(failure: unknown) {
  const reason = failure instanceof Error && failure.message
  return {
    kind: 'unanswered',
    cause: `Error de conexión: ${reason || 'desconocido'}`,
    isTold: false,
  } as const
}
