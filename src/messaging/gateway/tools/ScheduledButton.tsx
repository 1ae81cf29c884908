/*
 * Puts a conversation's scheduled messages in a popover behind a button, with a badge counting the
 * pending ones. The list is looked up only from the first opening on, and the same schedule object
 * serves both the badge and the list inside.
 */
import { CalendarClock } from 'lucide-react'
import { useState } from 'react'
import { lineOf } from '@/messaging/gateway/state/drafts'
import { ScheduledMessages, scheduledIn, useSchedule } from '@/messaging/inbox/ScheduledMessages'
import type { GatewayConversation } from '@/messaging/model/gateway'
import { CountBadge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Popover } from '@/ui/Popover'

/** What the server will send to this merchant, and what became of it. Mount anew for another conversation. */
export function ScheduledButton({ conversacion }: { conversacion: GatewayConversation }) {
  const address = `/textmebot/conversaciones/${conversacion.id}`
  const [isOpen, setOpen] = useState(false)
  const [wasOpened, setWasOpened] = useState(false)
  // Null until the first opening, so the badge has no count before then. As wasOpened never goes
  // back to false, the address and the count outlast closing.
  const schedule = useSchedule(wasOpened ? `${address}/mensajes-programados` : null)
  const pending = schedule.data && scheduledIn(schedule.data).filter(({ estado }) => estado === 'pendiente')
  // The first opening needs no reload, because setting wasOpened gives the lookup its address.
  // Later openings keep that address and must ask again explicitly.
  const turn = (open: boolean) => {
    setOpen(open)
    if (!open) return
    // One of them may have gone out since.
    if (wasOpened) schedule.reload()
    setWasOpened(true)
  }
  return (
    <Popover
      open={isOpen}
      onOpenChange={turn}
      className="flex max-h-[min(500px,80dvh)] w-80 flex-col"
      trigger={
        <Button
          variant="ghost"
          size="icon"
          aria-label="Programar"
          title="Mensajes programados"
          className="relative @3xl:w-auto! @3xl:px-3!"
        >
          <CalendarClock />
          <span className="hidden @3xl:inline">Programar</span>
          <CountBadge count={pending?.length} className="absolute top-0 right-0" />
        </Button>
      }
    >
      <div className="min-h-0 overflow-y-auto overscroll-contain p-3">
        <ScheduledMessages
          title="Mensajes programados"
          schedule={schedule}
          line={lineOf(conversacion)}
          address={`${address}/programar-mensaje`}
        />
      </div>
    </Popover>
  )
}
