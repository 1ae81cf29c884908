import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { isEdit } from '@/shell/forms/edits'
import type { Waiting } from '@/shell/forms/useKeptForm'
import { firstComplaint } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

/**
 * The fields and buttons of a form that may be sent without a connection: `of={form.waiting}` says where it is meanwhile.
 * Something new can't be sent again, or it would be made twice. `FormCard` does this by itself.
 */
export function WaitingFields({ of, children }: { of?: Waiting; children: ReactNode }) {
  const request = useQueuedRequests().find(({ id }) => id === of?.id)
  const [last, setLast] = useState<QueuedRequest>()
  if (request && last?.id !== request.id) setLast(request)
  const known = request ?? (last?.id === of?.id ? last : undefined)
  const isHeld = of?.isShown && !(known && isEdit(known))
  const text = of && wordsOn(request, known, of.isShown)
  const notice = useRef<HTMLDivElement>(null)
  // Whoever has just sent a long form stands at its end.
  useEffect(() => {
    if (of?.isShown) notice.current?.scrollIntoView({ block: 'nearest' })
  }, [of?.id, of?.isShown])
  return (
    <>
      {text && (
        <div ref={notice}>
          <Alert tone={request?.failure?.refused ? 'error' : request || !known ? 'info' : 'success'}>
            <span className="flex flex-wrap items-center justify-between gap-2">
              {text}
              {isHeld && (
                <Button variant="outline" size="small" onClick={of.next}>
                  Ingresar otro
                </Button>
              )}
            </span>
          </Alert>
        </div>
      )}
      <fieldset disabled={isHeld} className="contents">
        {children}
      </fieldset>
    </>
  )
}

/** Whether it still waits, was refused, or has arrived: of an earlier form nobody needs to hear that. */
function wordsOn(request: QueuedRequest | undefined, known: QueuedRequest | undefined, isShown: boolean) {
  if (request?.failure?.refused)
    return `${request.hasLeft ? '' : 'El servidor no lo aceptó: '}${firstComplaint(request.failure.errors)} Vuelve a abrir esta página para corregirlo.`
  if (!request && known) return isShown && 'Volvió la conexión, y el servidor ya lo tiene.'
  return `${isShown ? 'Guardado' : 'Lo que enviaste antes desde aquí está guardado'} en este dispositivo: se enviará cuando vuelva la conexión.`
}
