/*
 * Lists the queued invoices that the server refused and offers to correct or discard each one. The
 * queue is the only source: the hook reads it, a filter keeps the refusals, and discarding removes
 * the request from it after a confirmation. Correcting is left to the caller's onCorrect, or to a
 * link to the create page where none is given.
 */
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { remove } from '@/offline/queue/requestQueue'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Button, ButtonLink } from '@/ui/Button'

type RefusedInvoicesProps = {
  /** The one that stands in the form already. */
  corrected?: string
  /** On other pages the way leads to the form. */
  onCorrect?: (request: QueuedRequest) => void
}

/** Invoices that were written without a connection and that the server then didn't take. */
export function RefusedInvoices({ corrected, onCorrect }: RefusedInvoicesProps) {
  // A request without a failure, or with one that isn't a refusal, is left out.
  const refused = useQueuedRequestsTo(route('finanzas.facturaciones.store')).filter(
    ({ failure }) => failure?.refused,
  )
  const discard = async ({ id, queuedAs }: QueuedRequest) => {
    // The question comes first because the queued request holds what was written, and removing it
    // loses that.
    const isSure = await ask({
      title: '¿Descartar la factura?',
      description: `${queuedAs?.title ?? 'La factura'} no se guardó en el servidor: lo escrito se pierde.`,
      confirmText: 'Descartar',
      variant: 'destructive',
    })
    if (isSure) await remove(id)
  }
  // The filter above is what makes "failure!" hold. Messages are joined with a space, so "A." and
  // "B." read "A. B."; with no messages the joined text is empty and the general sentence takes
  // its place. The invoice that is already in the form gets neither button.
  return refused.map(request => (
    <Alert key={request.id} tone="error">
      <p>
        <b>{request.queuedAs?.title ?? 'Una factura'}</b> se escribió sin conexión y no se pudo guardar:{' '}
        {Object.values(request.failure!.errors).join(' ') || 'el servidor no la aceptó.'}
      </p>
      {request.id === corrected ? (
        <p>La tienes abajo para corregirla.</p>
      ) : (
        <span className="mt-2 flex flex-wrap gap-2">
          {onCorrect ? (
            <Button variant="outline" size="small" onClick={() => onCorrect(request)}>
              Corregir
            </Button>
          ) : (
            <ButtonLink variant="outline" size="small" href={route('finanzas.facturaciones.create')}>
              Corregir
            </ButtonLink>
          )}
          <Button variant="ghost" size="small" onClick={() => void discard(request)}>
            Descartar
          </Button>
        </span>
      )}
    </Alert>
  ))
}
