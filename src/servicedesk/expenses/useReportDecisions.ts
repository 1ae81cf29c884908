import { useState } from 'react'
import { call, HttpError, serverMessage } from '@/lib/http'
import { appToast } from '@/ui/toast'

type Reply = { message?: string }

/** The board's writes, one at a time. Each tells how it went; true when the server agreed. */
export function useReportDecisions(addressOf: (operation: string, more?: { id: number }) => string) {
  const [isDeciding, setIsDeciding] = useState(false)

  const decide = async (address: string, body: object, failed: string, done?: string): Promise<boolean> => {
    setIsDeciding(true)
    try {
      const { message } = await call<Reply>('POST', address, { body })
      appToast.success(done ?? message ?? 'Listo')
      return true
    } catch (failure) {
      appToast.error((failure instanceof HttpError && serverMessage(failure.data)) || failed)
      return false
    } finally {
      setIsDeciding(false)
    }
  }

  return {
    isDeciding,
    approve: (ids: number[]) => decide(addressOf('aprobar-masivo'), { ids }, 'Error al aprobar rendiciones'),
    pay: (ids: number[]) =>
      decide(addressOf('marcar-pagado-masivo'), { ids }, 'Error al marcar como pagadas'),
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
