import type { ComponentType } from 'react'
import { InboxCalls } from '@/messaging/officialInbox/calls/InboxCalls'
import { StartWithTemplate } from '@/messaging/officialInbox/templates/StartWithTemplate'

/** What can stand over the whole inbox, such as a call. Each part decides itself when it shows. */
export const overlays: { key: string; Part: ComponentType }[] = [
  { key: 'start', Part: StartWithTemplate },
  { key: 'llamada', Part: InboxCalls },
]
