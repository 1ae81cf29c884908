import { FileText, type LucideIcon } from 'lucide-react'
import type { ComponentType } from 'react'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'
import { onDemand } from '@/ui/onDemand'

export type ToolProps = { conversation: InboxConversation; onClose: () => void }

/** A button of the composer. Wrap its part in `onDemand`: it loads with the first press. */
export type ComposerTool = {
  /** By this name the settings page shows or hides it. */
  key: string
  label: string
  icon: LucideIcon
  channels: Channel[]
  /** It also works while the 24-hour window is shut. */
  worksWhenShut?: boolean
  /** It can write to a contact who has no conversation yet. */
  worksWhenNew?: boolean
  Part: ComponentType<ToolProps>
}

/** In the order of the buttons. */
export const composerTools: ComposerTool[] = [
  {
    key: 'templates',
    label: 'Enviar plantilla',
    icon: FileText,
    channels: ['whatsapp'],
    worksWhenShut: true,
    worksWhenNew: true,
    Part: onDemand(() =>
      import('@/messaging/officialInbox/templates/TemplatesModal').then(file => file.TemplatesModal),
    ),
  },
]
