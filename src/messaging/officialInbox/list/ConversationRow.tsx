/*
 * Draws one row of the inbox list: avatar, name, elapsed time, last message and unread count, with
 * an optional checkbox in front. The parent owns the choosing state and the open key and passes
 * them in; the row reports a tick through onChoose and opens its conversation through the store.
 * The checkbox stands beside the button, not within it, so ticking a row doesn't open it. A second
 * line with state, labels and agent shows only when there is something worth telling.
 */
import clsx from 'clsx'
import { Reply } from 'lucide-react'
import { formatElapsed } from '@/lib/relativeTime'
import { tagColor, tagTitle } from '@/messaging/inbox/tagLook'
import { conversationStates } from '@/messaging/model/conversationStates'
import { channelOf, chatKey, type InboxConversation, shownName } from '@/messaging/model/officialInbox'
import { ChannelLogo } from '@/messaging/officialInbox/header/ChannelLogo'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { Avatar } from '@/ui/Avatar'
import { CountBadge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'
import { StatusBadge } from '@/ui/StatusBadge'

type ConversationRowProps = {
  conversation: InboxConversation
  isOpen: boolean
  /** The present minute: times are told by their distance to it. */
  now: number
  /** Null while nothing is being chosen. */
  isChosen: boolean | null
  /**
   * Gets the chatKey of the row, the same key the sidebar looks up in its selection.
   */
  onChoose: (id: string) => void
}

/** Hundreds of them may be listed: those out of sight aren't laid out. */
export function ConversationRow({ conversation, isOpen, now, isChosen, onChoose }: ConversationRowProps) {
  const store = useInboxStore()
  // The reply arrow needs ultimo_mensaje_entrante to be exactly false: when the direction is
  // undefined or null no arrow is shown, so an unknown direction isn't told as answered.
  const { ultimo_mensaje, ultimo_mensaje_at, ultimo_mensaje_entrante, no_leidos } = conversation
  const name = shownName(conversation)
  // Channels other than whatsapp get a small logo on the avatar, so an avatar without one means
  // whatsapp.
  const canal = channelOf(conversation)
  const key = chatKey(conversation)
  // With content-visibility the browser skips rows out of sight and takes 4rem as their height
  // until they have been laid out once; after that it remembers the real one. Without that size,
  // unseen rows would count as empty and the scrollbar would jump.
  return (
    <li
      className={clsx(
        'flex items-center border-border border-b [contain-intrinsic-size:auto_4rem] [content-visibility:auto]',
        isOpen ? 'bg-primary-soft' : 'hover:bg-muted',
      )}
    >
      {isChosen !== null && (
        <Checkbox
          checked={isChosen}
          onCheckedChange={() => onChoose(key)}
          aria-label={`Elegir ${name}`}
          className="ml-3"
        />
      )}
      <button
        type="button"
        aria-current={isOpen || undefined}
        onClick={() => void store.seleccionarConversacion(conversation)}
        className="flex min-w-0 flex-1 items-center gap-3 px-3 py-2.5 text-left outline-offset-[-2px]"
      >
        <span className="relative">
          <Avatar name={name} src={mediaSource(conversation.profile_picture)} className="size-9" />
          {canal !== 'whatsapp' && (
            <span className="absolute -right-1 -bottom-1 rounded-full bg-card p-px">
              <ChannelLogo canal={canal} className="size-4" />
            </span>
          )}
        </span>
        <span className="min-w-0 flex-1">
          <span className="flex items-baseline gap-2">
            <span
              className={clsx('min-w-0 flex-1 truncate', no_leidos > 0 ? 'font-semibold' : 'font-medium')}
            >
              {name}
            </span>
            <span className="shrink-0 text-2xs text-muted-foreground">
              {formatElapsed(ultimo_mensaje_at, now)}
            </span>
          </span>
          <span className="flex items-center gap-2 text-muted-foreground">
            {ultimo_mensaje && ultimo_mensaje_entrante === false && (
              <Reply className="-mr-1 size-3.5 shrink-0" aria-label="Respondido" />
            )}
            <span className="min-w-0 flex-1 truncate">{ultimo_mensaje}</span>
            <CountBadge count={no_leidos} />
          </span>
          <RowNotes conversation={conversation} />
        </span>
      </button>
    </li>
  )
}

/** What a coordinator looks for: the state, the agent, the labels. */
function RowNotes({ conversation }: { conversation: InboxConversation }) {
  const { userId } = useInboxStore().options
  const { estado, tags = [], asignado_a, asignado_a_relacion } = conversation
  // The user's own conversations name no agent, so a name in the row means that somebody else has
  // it.
  const agent = asignado_a === userId ? undefined : asignado_a_relacion?.full_name
  const isPlain = estado === 'abierta' || estado === 'nuevo'
  // An 'abierta' conversation of the user's own without labels adds no line at all, which keeps
  // ordinary rows short. A single label, another agent or any other state brings the line back.
  if (isPlain && tags.length === 0 && !agent) return null
  // Only the first three labels are drawn: of five, the last two are left out without a sign.
  return (
    <span className="mt-0.5 flex items-center gap-1.5 text-2xs text-muted-foreground">
      {!isPlain && <StatusBadge of={conversationStates} value={estado} className="h-4! text-2xs!" />}
      {tags.slice(0, 3).map(tag => (
        <span key={tag.id} className="flex min-w-0 items-center gap-1">
          <span className="size-2 shrink-0 rounded-full" style={{ background: tagColor(tag) }} />
          <span className="truncate">{tagTitle(tag)}</span>
        </span>
      ))}
      {agent && <span className="ml-auto max-w-28 shrink-0 truncate">{agent}</span>}
    </span>
  )
}
