/*
 * Draws one chat of the list: portrait, title, kind, time, last words, unread count and a menu of
 * actions. Row finds the viewer's own participant, the unread count and the title, and hands its
 * parts what they need. The kind of chat, worked out in one function, settles the icon and tone,
 * the badge, the presence dot and whether a company precedes the preview. The row is memoised and
 * the draft is read when the preview mounts, so what is drawn depends on which props, and which
 * key, change.
 */
import clsx from 'clsx'
import { Archive, BellOff, Building2, type LucideIcon, Megaphone, Users } from 'lucide-react'
import { memo, useState } from 'react'
import { hasDraft } from '@/messaging/conversations/draftMarker'
import { OwnMarkItems } from '@/messaging/conversations/OwnMarkItems'
import { PRESENCE_DOTS } from '@/messaging/conversations/presenceDots'
import {
  type ChatConversation,
  type ChatParticipant,
  DELETED_TEXT,
  isDeletedMessage,
  titleOf,
} from '@/messaging/model/chat'
import { ownParticipant } from '@/messaging/model/chatPeople'
import type { ChatPresence } from '@/messaging/model/presence'
import { attachmentPreviewLabel, getInitials, getUnreadCount } from '@/messaging/thread/chatHelpers'
import { PersonCircle, TONES } from '@/messaging/thread/PersonCircle'
import { TimeAgo } from '@/messaging/thread/TimeAgo'
import { CountBadge } from '@/ui/Badge'
import { AnchoredMenu, MenuItem, MenuSeparator } from '@/ui/Menu'

/**
 * These are compared one by one by reference before a row is drawn again. Callbacks and
 * conversations therefore have to keep their identity while nothing about them changes, and a
 * changed conversation must be a new object.
 */
export type ChatConversationRowProps = {
  conv: ChatConversation
  isActiva: boolean
  onSeleccionar: (conversation: ChatConversation) => void
  onToggleAnclado: (id: number) => void
  onToggleSilenciado: (id: number) => void
  onArchivar: (id: number) => void
  usuarioId: number
  /** By the id of each colleague. */
  estadosUsuarios?: Partial<Record<number, ChatPresence>>
}

/** A message draws one row anew, not all. */
export const ChatConversationRow = memo(Row)

function Row(props: ChatConversationRowProps) {
  const { conv, isActiva, onSeleccionar, usuarioId } = props
  // Undefined when the viewer isn't among the participants; the muted sign is then left out.
  const own = ownParticipant(conv, { tipo: 'interno', id: usuarioId })
  const unread = getUnreadCount(conv, usuarioId)
  const title = titleOf(conv)
  // The outer element is `relative` because the title button's `after` layer stretches to the
  // nearest positioned ancestor. Giving an element in between a position would shrink the
  // clickable area to that element. For the background, the active chat wins over unread ones.
  return (
    <div
      className={clsx(
        'group relative flex items-center gap-3 px-3 py-2.5',
        isActiva ? 'bg-primary-soft' : unread > 0 ? 'bg-info-soft hover:bg-muted' : 'hover:bg-muted',
      )}
    >
      <Portrait {...props} title={title} />
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-1.5">
          {/* It covers the whole row: only the menu stands above it. */}
          <button
            type="button"
            aria-current={isActiva || undefined}
            onClick={() => onSeleccionar(conv)}
            className={clsx(
              'min-w-0 truncate text-left outline-none after:absolute after:inset-0 focus-visible:after:outline-2 focus-visible:after:-outline-offset-2',
              unread > 0 ? 'font-bold' : 'font-medium',
            )}
          >
            {title}
          </button>
          <KindBadge conv={conv} />
          <span className="ml-auto flex shrink-0 items-center gap-1 text-2xs text-muted-foreground tabular-nums [@media(hover:none)]:mr-8">
            {own?.silenciado && <BellOff className="size-3" role="img" aria-label="Silenciada" />}
            {conv.ultimo_mensaje_at && <TimeAgo moment={conv.ultimo_mensaje_at} />}
          </span>
        </div>
        <div className="flex items-center gap-2">
          <p className={clsx('flex-1 truncate text-xs', unread > 0 ? 'font-bold' : 'text-muted-foreground')}>
            {/* Drafts are looked for anew with every message. */}
            <Preview key={`${conv.id} ${conv.ultimo_mensaje_at}`} conv={conv} />
          </p>
          <CountBadge count={unread} />
        </div>
      </div>
      <RowMenu {...props} title={title} own={own} />
    </div>
  )
}

type Kind = 'anuncios' | 'soporte' | 'grupo' | 'directa'

/**
 * The order decides where marks overlap: an announcement channel of tipo 'grupal' is 'anuncios',
 * and a support chat of that tipo is 'soporte'. Whatever matches nothing counts as 'directa'.
 */
function kindOf({ es_canal_anuncios, origen, tipo }: ChatConversation): Kind {
  if (es_canal_anuncios) return 'anuncios'
  if (origen === 'portal_soporte') return 'soporte'
  return tipo === 'grupal' ? 'grupo' : 'directa'
}

/**
 * The Record type demands an entry for every kind. 'directa' has no icon, which makes the portrait
 * show initials instead.
 */
const LOOKS: Record<Kind, { tone: keyof typeof TONES; Icon?: LucideIcon }> = {
  anuncios: { tone: 'warning', Icon: Megaphone },
  soporte: { tone: 'success', Icon: Building2 },
  grupo: { tone: 'violet', Icon: Users },
  directa: { tone: 'primary' },
}

/** Beside others only these three have a colour of their own. */
const TOLD = ['disponible', 'ausente', 'no_molestar'] as const

function Portrait({
  conv,
  isActiva,
  usuarioId,
  estadosUsuarios,
  title,
}: ChatConversationRowProps & { title: string }) {
  const kind = kindOf(conv)
  // Asked apart from the kind, since a support chat can be a group as well. No single person
  // stands for such a chat, so no photo is looked up.
  const isOfMany = conv.es_canal_anuncios || conv.tipo === 'grupal'
  // The first participant who isn't the viewer. If that record carries no `usuario`, there is
  // neither photo nor dot.
  const other = isOfMany
    ? undefined
    : conv.participantes?.find(({ usuario_id }) => usuario_id !== usuarioId)?.usuario
  const { tone, Icon } = LOOKS[kind]
  // A colleague with no known presence counts as 'desconectado'. Any other state is kept for the
  // label, though its colour may fall back: 'en_reunion' is told as such but isn't in TOLD, so its
  // dot gets the colour of 'desconectado'.
  const presence = (other?.id && estadosUsuarios?.[other.id]?.estado) || 'desconectado'
  return (
    <PersonCircle
      tone={tone}
      src={other?.foto_perfil_url}
      className={clsx('size-9 text-xs', isActiva && 'ring-2 ring-primary')}
      badge={
        kind === 'directa' &&
        other?.id && (
          <span
            role="img"
            aria-label={presence}
            title={presence}
            className={clsx(
              'absolute -right-0.5 -bottom-0.5 z-1 size-3 rounded-full border-2 border-card',
              PRESENCE_DOTS[TOLD.find(state => state === presence) ?? 'desconectado'],
            )}
          />
        )
      }
    >
      {Icon ? <Icon className="size-4" aria-hidden /> : getInitials(title)}
    </PersonCircle>
  )
}

/**
 * Groups and direct chats get no badge; for the other two its tone matches the portrait's.
 */
function KindBadge({ conv }: { conv: ChatConversation }) {
  const kind = kindOf(conv)
  if (kind !== 'anuncios' && kind !== 'soporte') return null
  return (
    <span className={clsx('shrink-0 rounded-[4px] px-1 font-medium text-2xs', TONES[LOOKS[kind].tone])}>
      {kind === 'anuncios' ? 'Anuncios' : 'Soporte'}
    </span>
  )
}

function Preview({ conv }: { conv: ChatConversation }) {
  // The initialiser runs once per mount, so redrawing doesn't look the draft up again. Only a
  // change of the key given by Row mounts the preview anew and repeats the lookup.
  const [isBeingWritten] = useState(() => hasDraft(conv.id))
  if (isBeingWritten)
    return <em className="text-[hsl(24_95%_44%)] dark:text-[hsl(24_95%_62%)]">Borrador...</em>
  // Outside support chats this is false, and without a company name undefined or empty; each drops
  // the prefix. With both present it reads 'Pavrel · Gracias'.
  const company = kindOf(conv) === 'soporte' && conv.empresa_cliente?.nombre
  return `${company ? `${company} · ` : ''}${lastWords(conv)}`
}

/**
 * The checks run from the strongest to the weakest. Deleted comes before the type, so a deleted
 * image isn't announced as an image. A message without a type isn't 'texto' and gets an attachment
 * label, and an image's caption is not shown. Empty text reads like no message at all.
 */
function lastWords({ ultimo_mensaje: last }: ChatConversation): string {
  if (!last) return 'Sin mensajes'
  if (last.es_sistema) return `⚙ ${last.contenido ?? ''}`
  if (isDeletedMessage(last)) return DELETED_TEXT
  if (last.tipo_mensaje !== 'texto') return attachmentPreviewLabel(last.tipo_mensaje)
  return last.contenido || 'Sin mensajes'
}

type RowMenuProps = ChatConversationRowProps & { title: string; own: ChatParticipant | undefined }

/**
 * `actions` gathers the remaining props, of which three callbacks are used. The items pass on the
 * bare id, unlike selecting, which passes the whole conversation.
 */
function RowMenu({ conv: { id }, title, own, ...actions }: RowMenuProps) {
  // Holds the pressed button and tells whether the menu is open: undefined means closed. The menu
  // exists only while this is set, and the button stays visible meanwhile even when the pointer
  // leaves the row.
  const [anchor, setAnchor] = useState<HTMLElement>()
  return (
    <>
      <button
        type="button"
        aria-label={`Opciones de ${title}`}
        aria-haspopup="menu"
        onClick={event => setAnchor(event.currentTarget)}
        className={clsx(
          'dots absolute top-1 right-1.5 z-1 size-7 rounded-sm bg-card focus-visible:opacity-100 group-hover:opacity-100 max-phone:size-9 [@media(hover:none)]:bg-transparent [@media(hover:none)]:opacity-100',
          !anchor && 'opacity-0',
        )}
      />
      {anchor && (
        <AnchoredMenu anchor={anchor} onClose={() => setAnchor(undefined)}>
          <OwnMarkItems
            {...{ id, own }}
            onToggleAnclado={actions.onToggleAnclado}
            onToggleSilenciado={actions.onToggleSilenciado}
          />
          <MenuSeparator />
          <MenuItem destructive icon={<Archive />} onClick={() => actions.onArchivar(id)}>
            Archivar
          </MenuItem>
        </AnchoredMenu>
      )}
    </>
  )
}
