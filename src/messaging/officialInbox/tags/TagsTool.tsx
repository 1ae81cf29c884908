/*
 * Places the tag manager in the inbox and, after a change, refreshes what shows tags: the shared
 * catalogue, the conversations and the open chat.
 */
import { channelOf, isTemporary } from '@/messaging/model/officialInbox'
import { openChat } from '@/messaging/officialInbox/state/inboxState'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { TagsCRUD } from '@/messaging/officialInbox/tags/TagsCRUD'
import { useTagCatalogue } from '@/messaging/officialInbox/tags/tagCatalogue'

export function TagsTool({ puedeGestionarTags }: { puedeGestionarTags?: boolean }) {
  const store = useInboxStore()
  const { reload } = useTagCatalogue()
  const refresh = () => {
    void reload()
    // Conversations carry the names and colours of their tags.
    store.reloadSoon()
    const open = openChat(store.getState())?.conversation
    // Does nothing when no chat is open, and passes over a temporary conversation, whose messages
    // are not requested here. The channel goes along with the id.
    if (open && !isTemporary(open)) void store.cargarMensajes(open.id, channelOf(open))
  }
  return <TagsCRUD canManage={puedeGestionarTags} onTagsChanged={refresh} />
}
