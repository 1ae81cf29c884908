/*
 * Sends the board's decisions on expense reports: approve, pay, and reject one or many. Each
 * operation picks its address, body and texts and passes them to `decide`, which raises the busy
 * flag, posts, lowers the flag and announces a success. The outcome goes back to the caller, who
 * can read from it what was left out.
 */
import { useState } from 'react'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import { writeJson } from '@/shell/forms/write'
import type { LeftOut } from '@/shell/lists/useLeftOut'
import { appToast } from '@/ui/toast'

type Reply = { message?: string; sin_cambios?: LeftOut[] }
export type Decision = CallOutcome<Reply>

/** The board's writes, one at a time. Each tells how it went. */
export function useReportDecisions(addressOf: (operation: string, more?: { id: number }) => string) {
  // One flag for all the operations, so a running payment also shows as busy to whoever wants to
  // approve.
  const [isDeciding, setIsDeciding] = useState(false)

  const decide = async (address: string, body: object, failed: string, done?: string): Promise<Decision> => {
    setIsDeciding(true)
    const outcome = await writeJson<Reply>('POST', address, body, { failed })
    setIsDeciding(false)
    // The operation's own text comes first, then the server's message, then 'Listo'. Outcomes of
    // another kind get no toast here.
    if (outcome.kind === 'recorded') appToast.success(done ?? outcome.data.message ?? 'Listo')
    return outcome
  }

  return {
    isDeciding,
    approve: (ids: number[]) => decide(addressOf('aprobar-masivo'), { ids }, 'Error al aprobar rendiciones'),
    pay: (ids: number[]) =>
      decide(addressOf('marcar-pagado-masivo'), { ids }, 'Error al marcar como pagadas'),
    // Unlike the others, this one puts the id in the address and has a fixed success text, which
    // hides any message from the server.
    reject: (id: number, motivo_rechazo: string) =>
      decide(
        addressOf('rechazar', { id }),
        { motivo_rechazo },
        'Error al rechazar rendición',
        'Rendición rechazada',
      ),
    rejectAll: (ids: number[], motivo_rechazo: string) =>
      decide(addressOf('rechazar-masivo'), { ids, motivo_rechazo }, 'Error al rechazar rendiciones'),
  }
}
