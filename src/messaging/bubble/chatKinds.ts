/*
 * Gives each kind of chat its name, icon and colours, and finds its full page.
 */
import { Bot, type LucideIcon, MessageCircle, Users } from 'lucide-react'
import { routeIfKnown } from '@/lib/routes'
import type { ChatKind, UnreadChat } from '@/messaging/bubble/unreadChat'

/**
 * Keyed by the whole union, so a new kind does not compile until it has an entry here.
 */
export const chatKinds: Record<ChatKind, { name: string; icon: LucideIcon; look: string }> = {
  whatsapp: { name: 'WhatsApp oficial', icon: MessageCircle, look: 'bg-success-soft text-success-ink' },
  textmebot: { name: 'TextMeBot', icon: Bot, look: 'bg-info-soft text-info-ink' },
  'chat-interno': { name: 'Chat interno', icon: Users, look: 'bg-primary-soft text-primary-ink' },
}

/** The page that holds the whole conversation, where this server has it. */
export function chatPage({ id, tipo }: Pick<UnreadChat, 'id' | 'tipo'>): string | undefined {
  // WhatsApp and internal chats are addressed by id; the TextMeBot page opens without one.
  if (tipo === 'whatsapp') return routeIfKnown('whatsapp.chat-oficial.index', { chat: id })
  if (tipo === 'textmebot') return routeIfKnown('textmebot.chat')
  return routeIfKnown('chat.index', { conversacion: id })
}
