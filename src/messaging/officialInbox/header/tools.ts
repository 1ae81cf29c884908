import type { ComponentType } from 'react'
import type { InboxRights } from '@/messaging/officialInbox/rights'
import { TagsTool } from '@/messaging/officialInbox/tags/TagsTool'

/** What else the inbox's header offers, between the directory and the settings. Each part decides itself whether it shows. */
export const headerTools: { key: string; Part: ComponentType<InboxRights> }[] = [
  { key: 'tags', Part: TagsTool },
]
