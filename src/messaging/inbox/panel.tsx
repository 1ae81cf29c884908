import { Store, useStore } from '@/lib/store'
import { onDemand } from '@/ui/onDemand'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

export const ClientInfoSidebar = onDemand(
  () => import('@/messaging/officialInbox/client/ClientInfoSidebar').then(file => file.ClientInfoSidebar),
  () => <PlaceholderRows rows={8} />,
)

export const PANEL = 'Información del cliente'

/** List, chat and panel side by side need as many pixels, however much the menu leaves. */
const LEAST_WIDTH = 1040

const hasRoom = new Store(false)

const measure = (inbox: Element): void => hasRoom.set(inbox.clientWidth >= LEAST_WIDTH)

/** Stands in the inbox, whose width it follows. */
export function watchRoom(mark: HTMLElement | null) {
  const inbox = mark?.parentElement
  if (!inbox) return
  measure(inbox)
  const observer = new ResizeObserver(() => measure(inbox))
  observer.observe(inbox)
  return () => observer.disconnect()
}

export const usePanelHasRoom = () => useStore(hasRoom)
