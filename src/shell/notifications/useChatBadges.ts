import { useSyncExternalStore } from 'react'

type ChatBadges = { chatInterno: number; whatsappOficial: number }

let badges: ChatBadges = { chatInterno: 0, whatsappOficial: 0 }
const listeners = new Set<() => void>()

/** Whoever asks the server for unread chats says here what the menu is to show. */
export function setChatBadges(next: ChatBadges): void {
  // Each message counts anew, and mostly to the same.
  if (next.chatInterno === badges.chatInterno && next.whatsappOficial === badges.whatsappOficial) return
  badges = next
  for (const listener of listeners) listener()
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** How many chats wait to be read, for the menu's badges. */
export const useChatBadges = (): ChatBadges => useSyncExternalStore(subscribe, () => badges)
