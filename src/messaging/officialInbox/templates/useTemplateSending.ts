import { useEffect, useRef, useState } from 'react'
import {
  type Receiver,
  requestOf,
  type SendReply,
  sendTemplate,
} from '@/messaging/officialInbox/templates/sendTemplate'
import { type Filling, obstacleTo } from '@/messaging/officialInbox/templates/useFilling'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { newFilling } from '@/shell/forms/keyOfTries'
import { useBusy } from '@/shell/forms/useBusy'
import { toast } from '@/ui/toast'

type Sending = {
  /** The contact's name. */
  to: string
  filling: Filling
  /** What went wrong, where the server doesn't say. */
  failed: string
  onSent: (reply: SendReply) => void
  onClose: () => void
}

/** Sends the filled template of a dialog. Whoever closes the dialog meanwhile hears of a failure all the same. */
export function useTemplateSending({ to, filling, failed, onSent, onClose }: Sending) {
  // What was said of one filling says nothing of the next.
  const [complaint, setComplaint] = useState<{ filling: Filling; text: string }>()
  const complain = (text: string) => setComplaint({ filling, text })
  const [tries] = useState(newFilling)
  const { busy, run } = useBusy<void>()
  const isOpen = useRef(true)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])
  useUnsavedInput(Boolean(filling.file) || Object.values(filling.values).some(Boolean))

  const send = (receiver: Receiver, number: string, flow?: number) =>
    run(async () => {
      const obstacle = obstacleTo(filling, number)
      if (obstacle) return complain(obstacle)
      setComplaint(undefined)
      const outcome = await sendTemplate(requestOf(filling, receiver, number, flow), failed, tries)
      if ('reply' in outcome) {
        onSent(outcome.reply)
        // Another dialog may stand there by now.
        if (isOpen.current) onClose()
      } else if (isOpen.current) complain(outcome.error)
      else toast.error(`${to}: ${outcome.error}`)
    })
  return { send, busy, complaint: complaint?.filling === filling ? complaint.text : undefined }
}
