import type { ComponentType } from 'react'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { useOpenChat } from '@/messaging/officialInbox/state/useInbox'

/** What stands beside the open conversation. */
export const clientPanel: { Part: ComponentType<{ conversation: InboxConversation }> | null } = { Part: null }

export function ClientPanel() {
  const conversation = useOpenChat()?.conversation
  const { Part } = clientPanel
  return conversation && Part ? <Part conversation={conversation} /> : null
}
