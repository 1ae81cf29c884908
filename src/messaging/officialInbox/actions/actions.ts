import type { ComponentType } from 'react'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'
import { ConversationTools } from '@/messaging/officialInbox/actions/ConversationTools'
import { InboxAgente } from '@/messaging/officialInbox/actions/InboxAgente'
import { InboxEstado } from '@/messaging/officialInbox/actions/InboxEstado'
import { InboxSnooze } from '@/messaging/officialInbox/actions/InboxSnooze'
import { WindowControl } from '@/messaging/officialInbox/actions/WindowControl'
import { CallButton } from '@/messaging/officialInbox/calls/CallButton'
import { ClientControl } from '@/messaging/officialInbox/client/ClientControl'
import { ConversationTags } from '@/messaging/officialInbox/tags/ConversationTags'

/** A control in the head of the open conversation. What it changes it reports through `useInbox().changeConversation`. */
type ConversationControl = {
  key: string
  channels: Channel[]
  /** On phones it stands beside the contact's name; the others share the line below. */
  besideName?: boolean
  Part: ComponentType<{ conversation: InboxConversation }>
}

const ALL_CHANNELS: Channel[] = ['whatsapp', 'messenger', 'instagram']

/** In their order from left to right. */
export const conversationControls: ConversationControl[] = [
  { key: 'ventana', channels: ['whatsapp'], Part: WindowControl },
  { key: 'tags', channels: ALL_CHANNELS, Part: ConversationTags },
  { key: 'snooze', channels: ALL_CHANNELS, Part: InboxSnooze },
  { key: 'herramientas', channels: ALL_CHANNELS, besideName: true, Part: ConversationTools },
  { key: 'llamada', channels: ['whatsapp'], besideName: true, Part: CallButton },
  { key: 'estado', channels: ALL_CHANNELS, Part: InboxEstado },
  { key: 'agente', channels: ALL_CHANNELS, Part: InboxAgente },
  { key: 'cliente', channels: ALL_CHANNELS, besideName: true, Part: ClientControl },
]
