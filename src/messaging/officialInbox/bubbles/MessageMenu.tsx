/*
 * Draws the menu that hangs from one message's anchor: a row of emojis, an entry that copies the
 * text, and the entries that `messageActions` lists for this kind of message. A pressed emoji goes
 * through `sendReaction` first, and `react` puts the outcome into the inbox store only when a
 * reaction came back. The other actions hand their `Part` to `show` from the bubbles context, so
 * their dialogs are not children of this menu and can stay when it closes.
 */
import { Copy } from 'lucide-react'
import { copyText } from '@/lib/device/copyText'
import { useUser } from '@/lib/useUser'
import { chatKey } from '@/messaging/model/officialInbox'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import type { MessageProps } from '@/messaging/officialInbox/bubbles/MessageBubble'
import { messageActions } from '@/messaging/officialInbox/bubbles/messageActions'
import { sendReaction, takesReactions } from '@/messaging/officialInbox/bubbles/sendReaction'
import { react } from '@/messaging/officialInbox/state/events'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { AnchoredMenu, MenuItem } from '@/ui/Menu'
import { toast } from '@/ui/toast'

/** The ones that WhatsApp itself offers first. */
const EMOJIS = ['👍', '❤️', '😂', '😮', '😢', '🙏']

type MessageMenuProps = MessageProps & { anchor: HTMLElement; onClose: () => void }

export function MessageMenu({ message, conversation, anchor, onClose }: MessageMenuProps) {
  const store = useInboxStore()
  const { show } = useBubbles()
  const user = useUser()
  // The emoji this user has already given. It highlights that emoji in the row and decides whether
  // a press gives or takes back.
  const own = message.reactions?.find(({ enviado_por }) => enviado_por === user?.id)?.reaction_emoji
  const text = message.contenido || message.mensaje

  const give = async (emoji: string) => {
    // Pressing the emoji already given sends an empty string: with `own` at 👍, a press on 👍 sends
    // '' and a press on ❤️ sends ❤️.
    const reaction = await sendReaction(message, emoji === own ? '' : emoji, user)
    // Without a reaction in return the store stays as it was, so the bubble keeps showing what it
    // had.
    if (!reaction) return
    const isOwn = (other: { enviado_por?: number | null }) => other.enviado_por === user?.id
    store.set(state => react(state, chatKey(conversation), reaction, isOwn))
  }
  // The entry is drawn only when there is text, so the empty fallback serves the type alone.
  const copy = () =>
    copyText(text ?? '').then(
      () => toast.success('Mensaje copiado'),
      () => toast.error('No se pudo copiar el mensaje'),
    )
  // An action without a `fits` test is offered for every message, by the `?? true` in the filter.
  return (
    <AnchoredMenu anchor={anchor} onClose={onClose}>
      {takesReactions({ message, conversation }) && (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset has no place in a menu
        <div role="group" aria-label="Reaccionar" className="flex">
          {EMOJIS.map(emoji => (
            <MenuItem key={emoji} onClick={() => void give(emoji)}>
              <span
                className={emoji === own ? 'rounded-full bg-primary-soft ring-2 ring-primary' : undefined}
              >
                {emoji}
              </span>
            </MenuItem>
          ))}
        </div>
      )}
      {text && (
        <MenuItem icon={<Copy />} onClick={copy}>
          Copiar texto
        </MenuItem>
      )}
      {messageActions
        .filter(({ fits }) => fits?.({ message, conversation }) ?? true)
        .map(({ key, label, icon: Icon, Part }) => (
          <MenuItem
            key={key}
            icon={<Icon />}
            onClick={() =>
              show(close => <Part message={message} conversation={conversation} onClose={close} />)
            }
          >
            {label}
          </MenuItem>
        ))}
    </AnchoredMenu>
  )
}
