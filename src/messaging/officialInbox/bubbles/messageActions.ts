import { Forward, type LucideIcon } from 'lucide-react'
import type { ComponentType } from 'react'
import type { MessageProps } from '@/messaging/officialInbox/bubbles/MessageBubble'
import { onDemand } from '@/ui/onDemand'

/** An entry of a message's menu. Its part, a dialog as a rule, is put up when it is chosen. */
type MessageAction = {
  key: string
  label: string
  icon: LucideIcon
  fits?: (message: MessageProps) => boolean
  Part: ComponentType<MessageProps & { onClose: () => void }>
}

export const messageActions: MessageAction[] = [
  {
    key: 'reenviar',
    label: 'Reenviar',
    icon: Forward,
    Part: onDemand(() =>
      import('@/messaging/officialInbox/composer/forward/ReenviarModal').then(file => file.ReenviarModal),
    ),
  },
]
