/*
 * Lists the queued writes, one row for each, and offers a choice on those that the server refused.
 * The list comes from the parent and is not changed here: the buttons act on the queue by the
 * request's id. A refused row shows the reasons, a link to its form if there is one, and buttons
 * to resend or discard. Other rows show just their age, as they go out without anybody's help.
 */
import { Link } from '@inertiajs/react'
import { Send, Trash2 } from 'lucide-react'
import { formatRelative } from '@/lib/relativeTime'
import { describeRequest } from '@/offline/connection/describeRequest'
import { pageOfForm } from '@/offline/queue/place'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { sendAgain } from '@/offline/queue/replay'
import { remove } from '@/offline/queue/requestQueue'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'

/** The writes that wait on this device. One that the server refused waits for its person: to go again, or to be given up. */
export function WaitingRequests({ requests }: { requests: QueuedRequest[] }) {
  if (requests.length === 0) return null
  return (
    <section>
      <h3 className="font-medium text-muted-foreground text-xs">Por enviar</h3>
      <ul className="-mx-1 mt-1 max-h-48 overflow-y-auto px-1">
        {requests.map(request => (
          <Waiting key={request.id} request={request} />
        ))}
      </ul>
    </section>
  )
}

function Waiting({ request }: { request: QueuedRequest }) {
  const { id, timestamp, failure, queuedAs } = request
  // Used in the row, in the question and in the names of the buttons, so that a screen reader can
  // tell one row's buttons from another's.
  const what = describeRequest(request)
  // Without a page for the form the link "Corregir" is left out; resending and discarding remain.
  const form = pageOfForm(request)
  // Asks first, because what is removed from the queue can't be brought back from here.
  const giveUp = async () => {
    const sure = await ask({
      title: '¿Descartar esta operación?',
      description: `"${what}" no se enviará. Esta acción no se puede deshacer.`,
      confirmText: 'Descartar',
      variant: 'destructive',
    })
    // Nothing is hidden by hand: the row goes once the `requests` from above no longer hold it.
    if (sure) await remove(id)
  }
  // The messages are joined by spaces. A refusal with no messages joins to an empty string, and
  // the general sentence takes its place.
  return (
    <li className="flex items-start gap-1 py-1">
      <div className="min-w-0 flex-1">
        <p className="line-clamp-2 break-words">
          {queuedAs?.href ? (
            <Link href={queuedAs.href} className="underline underline-offset-2">
              {what}
            </Link>
          ) : (
            what
          )}
        </p>
        {failure?.refused ? (
          <p className="text-error-ink text-xs">
            {Object.values(failure.errors).join(' ') || 'El servidor no la aceptó.'}{' '}
            {form && (
              <Link href={form} className="font-medium underline underline-offset-2">
                Corregir
              </Link>
            )}
          </p>
        ) : (
          <p className="text-muted-foreground text-xs">{formatRelative(timestamp)}</p>
        )}
      </div>
      {failure?.refused && (
        <>
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Enviar de nuevo ${what}`}
            onClick={() => sendAgain(id)}
          >
            <Send />
          </Button>
          <Button variant="ghost" size="icon" aria-label={`Descartar ${what}`} onClick={giveUp}>
            <Trash2 />
          </Button>
        </>
      )}
    </li>
  )
}
