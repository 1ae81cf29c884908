/*
 * Lists the dialogs that ConversationTools offers, in the order in which they are drawn. An entry
 * carries both what its button shows and the dialog that opens. The dialogs go through `onDemand`
 * with dynamic imports, so loading this list doesn't load their code.
 */
import { CalendarClock, CalendarPlus, type LucideIcon, NotebookPen } from 'lucide-react'
import type { ComponentType } from 'react'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import type { useModules } from '@/messaging/officialInbox/client/useModules'
import { onDemand } from '@/ui/onDemand'

/** A dialog about the open conversation: a button of its own at desks, an entry of a menu on phones. */
type ConversationTool = {
  /**
   * Remembered as the open tool and used as the React key, so it must be unique in the list.
   */
  key: string
  label: string
  icon: LucideIcon
  /** Where it isn't always offered. */
  isFor?: (conversation: InboxConversation, modules: ReturnType<typeof useModules>) => boolean
  /**
   * Mounted while its tool is open; `onClose` is what takes it away again.
   */
  Part: ComponentType<{ conversation: InboxConversation; onClose: () => void }>
}

export const conversationTools: ConversationTool[] = [
  {
    key: 'programados',
    label: 'Mensajes programados',
    icon: CalendarClock,
    Part: onDemand(() =>
      import('@/messaging/officialInbox/scheduled/ScheduledDialog').then(file => file.ScheduledDialog),
    ),
  },
  {
    key: 'notas',
    label: 'Notas internas',
    icon: NotebookPen,
    // Without an incident on the conversation the button is missing altogether, rather than
    // opening an empty dialog.
    isFor: ({ incidente }) => Boolean(incidente),
    Part: onDemand(() =>
      import('@/messaging/officialInbox/notes/IncidentNotes').then(file => file.IncidentNotes),
    ),
  },
  {
    key: 'tarea',
    label: 'Agendar tarea',
    icon: CalendarPlus,
    isFor: (_, { tieneCRM }) => tieneCRM,
    Part: onDemand(() =>
      import('@/messaging/officialInbox/client/association/AgendarTareaChat').then(
        file => file.AgendarTareaChat,
      ),
    ),
  },
]
