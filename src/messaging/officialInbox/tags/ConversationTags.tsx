/*
 * Connects the tag selector to the inbox store. The catalogue supplies the tags that can be put
 * on, and nothing is rendered until it is known. A change from the selector comes as a function,
 * which is applied to the tags the store holds at that moment.
 */
import clsx from 'clsx'
import { channelOf, chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'
import { TagSelector } from '@/messaging/officialInbox/tags/TagSelector'
import { useTagCatalogue } from '@/messaging/officialInbox/tags/tagCatalogue'

/** The tags of the open conversation. At desks they take a line of their own once there are some. */
export function ConversationTags({ conversation }: { conversation: InboxConversation }) {
  const { store, changeConversation } = useInbox()
  const { tags } = useTagCatalogue()
  if (!tags) return null
  const key = chatKey(conversation)
  return (
    <div
      className={clsx(
        'max-phone:order-last',
        conversation.tags?.length && 'phone:order-last phone:basis-full',
      )}
    >
      <TagSelector
        conversacion={conversation}
        tags={tags}
        onTagsUpdated={change => {
          // Reads the store when the change arrives, not at render, since the prop may be outdated
          // by then. The open chats are looked through before the list, and a conversation found
          // in neither gets no change.
          const { chats, conversaciones } = store.getState()
          const present = chats.get(key)?.conversation ?? conversaciones.find(one => chatKey(one) === key)
          if (!present) return
          changeConversation(present.id, channelOf(present), { tags: change(present.tags ?? []) })
        }}
      />
    </div>
  )
}
