/*
 * Draws the short excerpt of an answered message inside the bubble that answers it, and passes its
 * id to `goTo` on a press. The quoted message is partial, so each field has a way out: no id makes
 * the press do nothing, no sender's name reads 'Usuario', and no text reads as a media file.
 */
import clsx from 'clsx'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import { shortened } from '@/messaging/thread/body/payload'

/** The message that this one answers. A press leads there. */
export function Quote({ quoted: { id, direccion, enviador, contenido } }: { quoted: Partial<InboxMessage> }) {
  const { goTo } = useBubbles()
  // Outgoing messages are headed 'Tú' even when the record names a sender.
  const isOwn = direccion === 'saliente'
  return (
    <button
      type="button"
      onClick={() => id && goTo(id)}
      className={clsx(
        'mb-1 block w-full rounded-sm border-l-3 bg-foreground/5 px-2 py-1 text-left text-xs',
        isOwn ? 'border-success' : 'border-muted-foreground/50',
      )}
    >
      <span className={clsx('block font-medium', isOwn ? 'text-success-ink' : 'text-muted-foreground')}>
        {isOwn ? 'Tú' : enviador?.nombre || 'Usuario'}
      </span>
      <span className="wrap-anywhere">{contenido ? shortened(contenido, 80) : '📎 Archivo multimedia'}</span>
    </button>
  )
}
