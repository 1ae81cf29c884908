import { type ReactNode, useState } from 'react'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { isEdit } from '@/shell/forms/edits'
import type { Waiting } from '@/shell/forms/useKeptForm'
import { firstComplaint } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'

/**
 * The fields and buttons of a form that may be sent without a connection: `of={form.waiting}` says where it is meanwhile.
 * Something new can't be sent again, or it would be made twice. `FormCard` does this by itself.
 */
export function WaitingFields({ of, children }: { of?: Waiting; children: ReactNode }) {
  const request = useQueuedRequests().find(({ id }) => id === of?.id)
  const [last, setLast] = useState<QueuedRequest>()
  if (request && last?.id !== request.id) setLast(request)
  const known = request ?? (last?.id === of?.id ? last : undefined)
  return (
    <>
      {of && <WaitingNotice request={request} isShown={of.isShown} isGone={known !== request} />}
      <fieldset disabled={of?.isShown && !(known && isEdit(known))} className="contents">
        {children}
      </fieldset>
    </>
  )
}

type WaitingNoticeProps = { request?: QueuedRequest; isShown: boolean; isGone: boolean }

/** Whether it still waits, has arrived, or was refused. */
function WaitingNotice({ request, isShown, isGone }: WaitingNoticeProps) {
  if (request?.failure?.refused)
    return (
      <Alert tone="error">
        El servidor no lo aceptó: {firstComplaint(request.failure.errors)} Vuelve a abrir esta página para
        corregirlo.
      </Alert>
    )
  if (isGone) return isShown && <Alert tone="success">Volvió la conexión, y el servidor ya lo tiene.</Alert>
  return (
    <Alert tone="info">
      {isShown ? 'Guardado' : 'Lo que enviaste antes desde aquí está guardado'} en este dispositivo: se
      enviará cuando vuelva la conexión.
    </Alert>
  )
}
