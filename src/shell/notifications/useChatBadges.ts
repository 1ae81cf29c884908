import { Store, useStore } from '@/lib/store'

type ChatBadges = { chatInterno: number; whatsappOficial: number }

const badges = new Store<ChatBadges>({ chatInterno: 0, whatsappOficial: 0 })

/** Whoever asks the server for unread chats says here what the menu is to show. */
export function setChatBadges(next: ChatBadges): void {
  // Each message counts anew, and mostly to the same.
  const { chatInterno, whatsappOficial } = badges.get()
  if (next.chatInterno !== chatInterno || next.whatsappOficial !== whatsappOficial) badges.set(next)
}

/** How many chats wait to be read, for the menu's badges. */
export const useChatBadges = (): ChatBadges => useStore(badges)
