import { type ReactNode, useState } from 'react'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { firstComplaint } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'

type WaitingFieldsProps = {
  /** `waiting` of the form. */
  id?: string
  children: ReactNode
}

/**
 * The fields of a form that may be sent without a connection. While it waits they stay as they were sent: what is typed
 * on the page would hold the sending back.
 */
export const WaitingFields = ({ id, children }: WaitingFieldsProps) => (
  <>
    <WaitingNotice id={id} />
    <fieldset disabled={id !== undefined} className="contents">
      {children}
    </fieldset>
  </>
)

/** Whether it still waits, has arrived, or was refused. */
function WaitingNotice({ id }: { id?: string }) {
  const request = useQueuedRequests().find(one => one.id === id)
  const [seen, setSeen] = useState<string>()
  if (request && seen !== request.id) setSeen(request.id)
  if (id === undefined) return null
  if (request?.failure?.refused)
    return (
      <Alert tone="error">
        El servidor no lo aceptó: {firstComplaint(request.failure.errors)} Vuelve a abrir esta página para
        corregirlo.
      </Alert>
    )
  return !request && seen === id ? (
    <Alert tone="success">Volvió la conexión, y el servidor ya lo tiene.</Alert>
  ) : (
    <Alert tone="info">Guardado en este dispositivo: se enviará cuando vuelva la conexión.</Alert>
  )
}
