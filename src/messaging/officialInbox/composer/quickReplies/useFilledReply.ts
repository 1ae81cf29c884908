import { useEffect, useRef } from 'react'
import { useUser } from '@/lib/useUser'
import type { InboxClientData } from '@/messaging/model/clientData'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { filledReply } from '@/messaging/model/quickReplies'
import { askClient } from '@/messaging/officialInbox/client/askClient'

/** Fills a reply for the customer of this conversation, of whom it asks the server at once. */
export function useFilledReply(conversation: InboxConversation) {
  const user = useUser()
  const client = useRef<Promise<InboxClientData | null>>(undefined)
  const asked = useRef(conversation)
  useEffect(() => {
    client.current = askClient(asked.current)
  }, [])
  return async (text: string): Promise<string> =>
    filledReply(text, {
      conversation,
      client: (await client.current) ?? null,
      agent: user?.name,
    })
}
