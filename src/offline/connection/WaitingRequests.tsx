import { Trash2 } from 'lucide-react'
import { formatRelative } from '@/lib/relativeTime'
import { describeRequest } from '@/offline/connection/describeRequest'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { remove } from '@/offline/queue/requestQueue'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'

/** The writes that wait on this device. One that the server refuses can be given up. */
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
  const { id, timestamp, failure } = request
  const what = describeRequest(request)
  const giveUp = async () => {
    const sure = await ask({
      title: '¿Descartar esta operación?',
      description: `"${what}" no se enviará. Esta acción no se puede deshacer.`,
      confirmText: 'Descartar',
      variant: 'destructive',
    })
    if (sure) await remove(id)
  }
  return (
    <li className="flex items-start gap-2 py-1">
      <div className="min-w-0 flex-1">
        <p className="truncate">{what}</p>
        {failure?.refused ? (
          <p className="text-error-ink text-xs">
            {Object.values(failure.errors).join(' ') || 'El servidor no la aceptó.'}
          </p>
        ) : (
          <p className="text-muted-foreground text-xs">{formatRelative(timestamp)}</p>
        )}
      </div>
      {failure?.refused && (
        <Button variant="ghost" size="icon" aria-label={`Descartar ${what}`} onClick={giveUp}>
          <Trash2 />
        </Button>
      )}
    </li>
  )
}
