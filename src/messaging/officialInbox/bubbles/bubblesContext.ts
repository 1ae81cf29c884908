import { createContext, type ReactNode, use } from 'react'
import type { InboxMessage } from '@/messaging/model/officialInbox'

type Bubbles = {
  /** Puts a dialog over the chat. It outlives its bubble, which is gone as soon as it scrolls out of sight. */
  show: (draw: (close: () => void) => ReactNode) => void
  /** One menu serves every message. */
  openMenu: (message: InboxMessage, anchor: HTMLElement) => void
  /** Scrolls to a message, if it is loaded. */
  goTo: (id: number) => void
}

const nothing = () => undefined

export const BubblesContext = createContext<Bubbles>({ show: nothing, openMenu: nothing, goTo: nothing })
export const useBubbles = () => use(BubblesContext)
