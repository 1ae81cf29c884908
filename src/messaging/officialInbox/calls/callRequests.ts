import { request, serverMessage } from '@/lib/http'

export type StartedCall =
  | { call_id: string; llamada_id?: number }
  /** `isLost`: the call may have begun all the same. */
  | { error: string; isLost?: boolean }

type StartReply = { success?: boolean; call_id?: string; llamada_id?: number; error?: string }

/** The same key is the same call, however often it is asked for. */
export async function startCall(
  body: { to: string; conversacion_id: number | string | null },
  key: string,
): Promise<StartedCall> {
  const unreachable = 'Error de conexión al iniciar la llamada'
  try {
    const { ok, data } = await request<StartReply | undefined>('POST', route('whatsapp.llamadas.iniciar'), {
      body,
      headers: { 'Idempotency-Key': key },
    })
    if (ok && data?.success && data.call_id) return { call_id: data.call_id, llamada_id: data.llamada_id }
    return { error: serverMessage(data) ?? (ok ? 'Error al iniciar la llamada' : unreachable) }
  } catch {
    return { error: unreachable, isLost: true }
  }
}

/** Nobody waits for its outcome: a call that the agent ended is over for him. */
export function endCall(callId: string): void {
  request('POST', route('whatsapp.llamadas.finalizar', { callId })).catch(() => undefined)
}
