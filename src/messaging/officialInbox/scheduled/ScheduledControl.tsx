/*
 * Puts a button on a conversation that opens its scheduled messages, and keeps whether they are
 * open.
 */
import { CalendarClock } from 'lucide-react'
import { useState } from 'react'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { Button } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

/**
 * The dynamic import fetches this code apart from the button's own.
 */
const ScheduledMessages = onDemand(() =>
  import('@/messaging/officialInbox/scheduled/ScheduledMessages').then(file => file.ScheduledMessages),
)

/**
 * Closing unmounts the part, so whatever state it holds itself starts anew at the next opening.
 */
export function ScheduledControl({ conversation }: { conversation: InboxConversation }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        aria-label="Mensajes programados"
        title="Mensajes programados"
        onClick={() => setOpen(true)}
      >
        <CalendarClock />
      </Button>
      {isOpen && <ScheduledMessages conversation={conversation} onClose={() => setOpen(false)} />}
    </>
  )
}
