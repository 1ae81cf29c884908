/*
 * Draws the conversations it is given, or one of three substitutes when there are none:
 * placeholders, a failure with a retry, or an empty state. The list component works out whether
 * each row is open, online and unread, so that `Row` needs neither the viewer nor the presence
 * list. `Row` turns those facts into styling and asks `previewOf` for the line under the title.
 * Nothing here keeps state; a press hands the whole conversation back to the caller.
 */
import clsx from 'clsx'
import { Building2, Ticket } from 'lucide-react'
import { ListFailed } from '@/messaging/conversations/ListFailed'
import { RowPlaceholders } from '@/messaging/conversations/RowPlaceholders'
import {
  type ChatConversation,
  type ChatMessage,
  DELETED_TEXT,
  isDeletedMessage,
} from '@/messaging/model/chat'
import { type ChatPerson, type ReceiptKey, unreadIn } from '@/messaging/model/chatPeople'
import { isCounterpartOnline } from '@/messaging/portals/fieldNames'
import { attachmentPreviewLabel } from '@/messaging/thread/chatHelpers'
import { OnlineDot, PersonCircle } from '@/messaging/thread/PersonCircle'
import { TimeAgo } from '@/messaging/thread/TimeAgo'
import { CountBadge } from '@/ui/Badge'
import { EmptyState } from '@/ui/EmptyState'

type FieldConversationListProps = {
  /** Those that the search found. */
  conversaciones: ChatConversation[]
  conversacionActiva: ChatConversation | null
  cargando: boolean
  /** Given when the conversations couldn't be loaded. */
  onReintentar?: () => void
  onSeleccionar: (conversation: ChatConversation) => void
  viewer: ChatPerson
  usuariosOnline?: readonly ReceiptKey[]
}

export function FieldConversationList(props: FieldConversationListProps) {
  const { conversaciones, conversacionActiva, cargando, onReintentar, onSeleccionar, viewer } = props
  // Without a presence list every row is checked against an empty one.
  const { usuariosOnline = [] } = props
  // Loading is looked at first and counts only while there are no rows, so a reload keeps the
  // present rows on screen instead of flashing placeholders.
  if (cargando && conversaciones.length === 0) return <RowPlaceholders />
  // The presence of the callback is itself the sign of failure. With rows at hand they stay and
  // the failure isn't shown here.
  if (onReintentar && conversaciones.length === 0) return <ListFailed onReintentar={onReintentar} />
  if (conversaciones.length === 0) {
    return (
      <EmptyState
        title="Sin conversaciones"
        description="Las conversaciones aparecerán aquí cuando se creen tickets"
      />
    )
  }
  // With no open conversation `conversacionActiva?.id` is `undefined`, which equals no row's id,
  // so no row is marked.
  return (
    <ul>
      {conversaciones.map(one => (
        <Row
          key={one.id}
          conversation={one}
          isOpen={one.id === conversacionActiva?.id}
          isOnline={isCounterpartOnline(one, viewer, usuariosOnline)}
          unread={unreadIn(one, viewer)}
          onPress={() => onSeleccionar(one)}
        />
      ))}
    </ul>
  )
}

type RowProps = {
  conversation: ChatConversation
  isOpen: boolean
  isOnline: boolean
  unread: number
  onPress: () => void
}

/**
 * Being open outranks being unread for the background, but not for the text: an open row with 3
 * unread gets the open colour, yet keeps its bold title and still passes 3 to the badge. A missing
 * or empty title becomes the id, as in "Conversación #12".
 */
function Row({ conversation, isOpen, isOnline, unread, onPress }: RowProps) {
  const { id, tipo, titulo, ultimo_mensaje, ultimo_mensaje_at, punto_servicio } = conversation
  // Any `tipo` other than 'ticket' gets the building icon and the success tone.
  const isTicket = tipo === 'ticket'
  const Icon = isTicket ? Ticket : Building2
  return (
    <li>
      <button
        type="button"
        aria-current={isOpen || undefined}
        onClick={onPress}
        className={clsx(
          'flex w-full items-center gap-3 border-l-3 px-3 py-2.5 text-left',
          isOpen ? 'border-primary bg-primary-soft' : 'border-transparent hover:bg-muted',
          !isOpen && unread > 0 && 'bg-primary/5',
        )}
      >
        <PersonCircle
          tone={isTicket ? 'primary' : 'success'}
          badge={isOnline && <OnlineDot>En línea</OnlineDot>}
        >
          <Icon className="size-4" aria-hidden />
        </PersonCircle>
        <span className="min-w-0 flex-1">
          <span className="flex items-baseline gap-2">
            <span className={clsx('flex-1 truncate', unread > 0 ? 'font-bold' : 'font-medium')}>
              {titulo || `Conversación #${id}`}
            </span>
            <span className="shrink-0 text-2xs text-muted-foreground tabular-nums">
              <TimeAgo moment={ultimo_mensaje_at} />
            </span>
          </span>
          {punto_servicio && (
            <span className="block truncate text-2xs text-muted-foreground">{punto_servicio.nombre}</span>
          )}
          <span className="flex items-center gap-2">
            <span
              className={clsx(
                'flex-1 truncate text-xs',
                unread > 0 ? 'font-medium' : 'text-muted-foreground',
              )}
            >
              {ultimo_mensaje && previewOf(ultimo_mensaje)}
            </span>
            <CountBadge count={unread} />
          </span>
        </span>
      </button>
    </li>
  )
}

/**
 * The order of the checks matters. A system message is settled first, with a null text shown as
 * nothing after the sign; a deleted message comes next, so that its former text or attachment type
 * doesn't show.
 */
function previewOf(last: ChatMessage) {
  const { es_sistema, tipo_mensaje, contenido } = last
  if (es_sistema) return `⚙ ${contenido ?? ''}`
  if (isDeletedMessage(last)) return DELETED_TEXT
  // Anything but plain text is named by its type, even if it carries text of its own.
  return tipo_mensaje === 'texto' ? contenido : attachmentPreviewLabel(tipo_mensaje)
}
