import { useRef, useState } from 'react'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { newFilling } from '@/shell/forms/keyOfTries'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

type Sent = { mensaje?: InboxMessage }
/** `filling`: of what was typed for it, which may outlive the dialog. */
type Sending = { body: unknown; success: string; failed: string; filling?: string }

const PATIENCE = 30_000

/**
 * For dialogs that send a message: `send(url, { body, success, failed })` puts it into the conversation where the
 * dialog was opened and closes the dialog. Otherwise everything stays, and a further try sends the same message.
 * `complain(text)` says what is missing, until the next try or `complain()`.
 */
export function useSending({ conversation, onClose }: ToolProps) {
  const store = useInboxStore()
  const { busy, run } = useBusy<void>()
  const [ownFilling] = useState(newFilling)
  const last = useRef<string | number>(undefined)
  const complain = (text?: string) => {
    // Its next words need a toast of their own: one that is on its way out takes none.
    if (last.current !== undefined) toast.dismiss(last.current)
    last.current = text && toast.error(text)
  }
  const send = (url: string, { body, filling = ownFilling, ...words }: Sending) =>
    run(async () => {
      complain()
      const outcome = await writeJson<Sent>('POST', url, body, { ...words, filling, timeout: PATIENCE })
      if (outcome.kind !== 'recorded') return
      const { mensaje } = outcome.data
      if (mensaje) store.fileMessage(mensaje, { id: mensaje.conversacion_id, canal: conversation.canal })
      onClose()
    })
  return { send, busy, complain }
}
