import type { NotificationData } from '@/shell/notifications/notification'

type Test = (conversation: NotificationData) => boolean

const nothing: Test = () => false
let test = nothing

/** The inbox page says which of its conversations the user looks at. Returns the way to stop. */
export function tellChatOnScreen(isOnScreen: Test): () => void {
  test = isOnScreen
  return () => {
    if (test === isOnScreen) test = nothing
  }
}

/** Nobody has to be told of a message that is in front of him. */
export const isMessageOnScreen = ({ tipo, data }: { tipo?: string; data?: NotificationData | null }) =>
  Boolean(tipo?.startsWith('nuevo_mensaje') && data && test(data))
