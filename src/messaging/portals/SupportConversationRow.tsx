/*
 * Draws one conversation in the customer's list: picture, name, time, ticket, the last message and
 * the number of unread ones. The row keeps no state; the unread count and the ticket are worked
 * out from `conversacion` at each render, and a click hands the same object back through
 * `onSeleccionar`. `ConversationPicture` is exported too, so that the same picture can be drawn
 * outside a row.
 */
import clsx from 'clsx'
import { UsersRound } from 'lucide-react'
import type { ChatConversation } from '@/messaging/model/chat'
import { getConversationName, initialsIn, previewOf } from '@/messaging/portals/supportNames'
import { getUnreadCount } from '@/messaging/thread/chatHelpers'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { TimeAgo } from '@/messaging/thread/TimeAgo'
import { CountBadge } from '@/ui/Badge'

type SupportConversationRowProps = {
  conversacion: ChatConversation
  activa: boolean
  onSeleccionar: (conversation: ChatConversation) => void
  usuarioId: number
}

/**
 * The button's `after` layer is stretched over the nearest positioned ancestor, so the `relative`
 * on the `li` has to stay or the clickable area would no longer match the row. The name falls back
 * step by step: without a name or a `titulo`, conversation 7 reads "Chat #7".
 */
export function SupportConversationRow({
  conversacion,
  activa,
  onSeleccionar,
  usuarioId,
}: SupportConversationRowProps) {
  const { id, titulo, contexto_type, contexto, ultimo_mensaje } = conversacion
  // Decides three things together: above 0 the name is bold, the preview loses its muted colour,
  // and the badge gets its count.
  const unread = getUnreadCount(conversacion, usuarioId, 'usuario_cliente_id')
  // `includes` lets the type carry more than the bare word, such as a namespace before it. In a
  // conversation about something else, or about nothing, this is falsy and the ticket line is left
  // out.
  const ticket = contexto_type?.includes('SoporteTicket') && contexto?.numero_ticket
  return (
    <li
      className={clsx(
        'relative flex items-center gap-3 px-3 py-2.5 [contain-intrinsic-size:auto_3.75rem] [content-visibility:auto]',
        activa ? 'bg-primary-soft' : 'hover:bg-muted',
      )}
    >
      <ConversationPicture conversacion={conversacion} usuarioId={usuarioId} />
      <div className="min-w-0 flex-1">
        <div className="flex items-baseline gap-2">
          {/* It covers the whole row. */}
          <button
            type="button"
            aria-current={activa || undefined}
            onClick={() => onSeleccionar(conversacion)}
            className={clsx(
              'min-w-0 flex-1 truncate text-left outline-none after:absolute after:inset-0 focus-visible:after:outline-2 focus-visible:after:-outline-offset-2',
              unread > 0 ? 'font-bold' : 'font-medium',
            )}
          >
            {getConversationName(conversacion, usuarioId) || titulo || `Chat #${id}`}
          </button>
          {ultimo_mensaje && (
            <span className="shrink-0 text-2xs text-muted-foreground tabular-nums">
              <TimeAgo moment={ultimo_mensaje.created_at} />
            </span>
          )}
        </div>
        {ticket && <p className="truncate text-2xs text-primary-ink">🎫 {ticket}</p>}
        <div className="flex items-center gap-2">
          <p className={clsx('flex-1 truncate text-xs', unread === 0 && 'text-muted-foreground')}>
            {previewOf(ultimo_mensaje)}
          </p>
          <CountBadge count={unread} />
        </div>
      </div>
    </li>
  )
}

/**
 * `usuarioId` is needed because the initials come from the other person's name, and that depends
 * on who is looking.
 */
type PictureProps = { conversacion: ChatConversation; usuarioId: number; className?: string }

/** Groups have their symbol, everybody else their initials. */
export const ConversationPicture = ({ conversacion, usuarioId, className }: PictureProps) => (
  <PersonCircle className={className}>
    {conversacion.es_grupo ? (
      <UsersRound className="size-1/2" aria-hidden />
    ) : (
      initialsIn(conversacion, usuarioId)
    )}
  </PersonCircle>
)
