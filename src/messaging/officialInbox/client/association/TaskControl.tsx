/*
 * Puts a button in the chat that opens the sheet for planning a task, for accounts with the CRM
 * module only. The sheet's code is imported separately, and the sheet is mounted only while it is
 * open.
 */
import { CalendarPlus } from 'lucide-react'
import { useState } from 'react'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { useModules } from '@/messaging/officialInbox/client/useModules'
import { Button } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

/**
 * The import sits inside a function, so this module doesn't pull the sheet in when it loads. The
 * then picks the named export.
 */
const AgendarTareaChat = onDemand(() =>
  import('@/messaging/officialInbox/client/association/AgendarTareaChat').then(file => file.AgendarTareaChat),
)

export function TaskControl({ conversation }: { conversation: InboxConversation }) {
  const { tieneCRM } = useModules()
  const [isOpen, setOpen] = useState(false)
  if (!tieneCRM) return null
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        aria-label="Agendar tarea"
        title="Agendar tarea"
        onClick={() => setOpen(true)}
      >
        <CalendarPlus />
      </Button>
      {isOpen && <AgendarTareaChat conversacion={conversation} onClose={() => setOpen(false)} />}
    </>
  )
}
