/*
 * Shows the scheduled messages of one conversation in a dialog and lets the user plan more. It
 * builds the addresses, loads the schedule and leaves the list and the form to ScheduledMessages.
 */
import { useEffect, useEffectEvent } from 'react'
import { ScheduledMessages, useSchedule } from '@/messaging/inbox/ScheduledMessages'
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { lineOf } from '@/messaging/officialInbox/state/sendMessage'
import { Dialog } from '@/ui/Dialog'

type ScheduledDialogProps = { conversation: InboxConversation; onClose: () => void }

/** What the server will send to this customer, and what became of it. */
export function ScheduledDialog({ conversation, onClose }: ScheduledDialogProps) {
  const { id, ultimo_mensaje_at, ventana_expira } = conversation
  const canal = channelOf(conversation)
  const address = (action: string) =>
    route(`whatsapp.chat-oficial.conversacion.${action}`, { conversacion: id })
  const schedule = useSchedule(address('mensajes-programados'))
  // One of them may have gone out just now.
  const refresh = useEffectEvent(() => schedule.data && schedule.reload())
  useEffect(() => void refresh(), [ultimo_mensaje_at])

  // The window matters only on whatsapp. If it ends at 15:00, 14:59 is open and 15:00 is shut. An
  // expiry that can't be parsed gives NaN, every comparison with it is false, and the negation
  // counts it as shut; writing >= instead would count it as open.
  const isShutAt = (moment: Date) =>
    canal === 'whatsapp' && !(moment.getTime() < Date.parse(ventana_expira ?? ''))
  return (
    <Dialog open onOpenChange={open => open || onClose()} title="Mensajes programados">
      <ScheduledMessages
        schedule={schedule}
        line={lineOf(conversation)}
        address={address('programar-mensaje')}
        body={{ canal }}
        hintFor={moment =>
          isShutAt(moment)
            ? 'A esa hora la ventana de 24 horas estará cerrada: solo se enviará si el cliente escribe antes.'
            : undefined
        }
      />
    </Dialog>
  )
}
