import type { ComponentType } from 'react'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'

/** A control in the head of the open conversation. What it changes it reports through `useInbox().changeConversation`. */
export type ConversationControl = {
  key: string
  channels: Channel[]
  Part: ComponentType<{ conversation: InboxConversation }>
}

export const ALL_CHANNELS: Channel[] = ['whatsapp', 'messenger', 'instagram']

/** In their order from left to right. */
export const conversationControls: ConversationControl[] = []
