import { useState } from 'react'
import type { HttpMethod } from '@/lib/http'
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { useKnownClients } from '@/messaging/officialInbox/client/knownClients'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf, firstComplaint } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

type Tie = {
  method?: Exclude<HttpMethod, 'GET'>
  /** `vincular-incidente`, … */
  action: string
  body?: Record<string, unknown>
  /** Of what was typed for it. */
  filling?: string
  /** What is said of it in the end; `failed` where the server gives no reason. */
  success: string
  failed: string
  /** Which button shows that it is under way. */
  doing?: string
}

/**
 * Ties a conversation to what the company knows, one thing at a time. What comes back belongs to that conversation,
 * whichever is open by then, and its panel is loaded anew before anything is called done.
 */
export function useTies(conversation: InboxConversation) {
  const known = useKnownClients()
  const { changeConversation } = useInbox()
  const [doing, setDoing] = useState<string | null>(null)
  const { busy, run } = useBusy<boolean>()

  const tie = ({
    method = 'POST',
    action,
    body,
    filling,
    success,
    failed,
    doing = action,
  }: Tie): Promise<boolean> =>
    run(async () => {
      setDoing(doing)
      const url = route(`whatsapp.chat-oficial.conversacion.${action}`, { conversacion: conversation.id })
      const outcome = await judgedCall<{ conversacion: InboxConversation }>(method, url, { body, filling })
      const isDone = outcome.kind === 'recorded'
      if (isDone) {
        const { conversacion } = outcome.data
        changeConversation(conversacion.id, channelOf(conversacion), conversacion)
        await known.refresh(conversation)
        toast.success(success)
      } else if (outcome.kind === 'refused') toast.error(firstComplaint(outcome.errors) ?? failed)
      else toast.error(failed, { description: complaintOf(outcome) })
      setDoing(null)
      return isDone
    })
  return { tie, doing, busy }
}
