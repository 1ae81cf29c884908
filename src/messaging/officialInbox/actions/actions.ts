import type { ComponentType } from 'react'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'
import { InboxAgente } from '@/messaging/officialInbox/actions/InboxAgente'
import { InboxEstado } from '@/messaging/officialInbox/actions/InboxEstado'
import { InboxSnooze } from '@/messaging/officialInbox/actions/InboxSnooze'
import { WindowControl } from '@/messaging/officialInbox/actions/WindowControl'
import { CallButton } from '@/messaging/officialInbox/calls/CallButton'
import { TaskControl } from '@/messaging/officialInbox/client/association/TaskControl'
import { ClientControl } from '@/messaging/officialInbox/client/ClientControl'
import { NotesControl } from '@/messaging/officialInbox/notes/NotesControl'
import { ScheduledControl } from '@/messaging/officialInbox/scheduled/ScheduledControl'
import { ConversationTags } from '@/messaging/officialInbox/tags/ConversationTags'

/** A control in the head of the open conversation. What it changes it reports through `useInbox().changeConversation`. */
export type ConversationControl = {
  key: string
  channels: Channel[]
  Part: ComponentType<{ conversation: InboxConversation }>
}

export const ALL_CHANNELS: Channel[] = ['whatsapp', 'messenger', 'instagram']

/** In their order from left to right. */
export const conversationControls: ConversationControl[] = [
  { key: 'ventana', channels: ['whatsapp'], Part: WindowControl },
  { key: 'tags', channels: ALL_CHANNELS, Part: ConversationTags },
  { key: 'snooze', channels: ALL_CHANNELS, Part: InboxSnooze },
  { key: 'programados', channels: ALL_CHANNELS, Part: ScheduledControl },
  { key: 'notas', channels: ALL_CHANNELS, Part: NotesControl },
  { key: 'tarea', channels: ALL_CHANNELS, Part: TaskControl },
  { key: 'llamada', channels: ['whatsapp'], Part: CallButton },
  { key: 'estado', channels: ALL_CHANNELS, Part: InboxEstado },
  { key: 'agente', channels: ALL_CHANNELS, Part: InboxAgente },
  { key: 'cliente', channels: ALL_CHANNELS, Part: ClientControl },
]
