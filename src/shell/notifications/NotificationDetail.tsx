/*
 * Shows one stored notification in a dialog that the caller opens and closes. Deleting is handed
 * to the caller as well; only following the address is done here. When there is no message, the
 * title is repeated as the text, so the body is never left blank for want of one.
 */
import { formatDateTime } from '@/lib/format'
import { openTarget } from '@/lib/openTarget'
import { formatRelative } from '@/lib/relativeTime'
import { historyEmoji, kindLabel } from '@/shell/notifications/historyVocabulary'
import type { StoredNotification } from '@/shell/notifications/storedNotification'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type NotificationDetailProps = {
  notification: StoredNotification
  open: boolean
  onClose: () => void
  onDelete: () => void
}

export function NotificationDetail({ notification, open, onClose, onDelete }: NotificationDetailProps) {
  const { tipo, titulo, mensaje, datos, url_accion, created_at } = notification
  // `||` rather than `??`, so an empty `url_accion` also gives way to the address in `datos`. If
  // both are missing, the "Abrir" button isn't drawn.
  const url = url_accion || datos.url
  return (
    <Dialog
      open={open}
      onOpenChange={next => !next && onClose()}
      title={titulo}
      description={`${formatDateTime(created_at)} · ${formatRelative(created_at)}`}
      footer={
        <>
          <Button variant="outline" onClick={onDelete}>
            Eliminar
          </Button>
          {url && <Button onClick={() => openTarget(url)}>Abrir</Button>}
        </>
      }
    >
      <div className="flex flex-col items-start gap-3">
        <Badge icon={<span aria-hidden>{historyEmoji(tipo)}</span>}>{kindLabel(tipo)}</Badge>
        <p className="whitespace-pre-line break-words text-base">{mensaje || titulo}</p>
      </div>
    </Dialog>
  )
}
