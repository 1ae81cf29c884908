import { useSyncExternalStore } from 'react'
import { onDemand } from '@/ui/onDemand'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

export const ClientInfoSidebar = onDemand(
  () => import('@/messaging/officialInbox/client/ClientInfoSidebar').then(file => file.ClientInfoSidebar),
  () => <PlaceholderRows rows={8} />,
)

export const PANEL = 'Información del cliente'

/** List, chat and panel side by side need as many pixels, however much the menu leaves. */
const LEAST_WIDTH = 1040

let hasRoom = false
const listeners = new Set<() => void>()

function measure(inbox: Element): void {
  const fits = inbox.clientWidth >= LEAST_WIDTH
  if (fits === hasRoom) return
  hasRoom = fits
  for (const listener of listeners) listener()
}

/** Stands in the inbox, whose width it follows. */
export function watchRoom(mark: HTMLElement | null) {
  const inbox = mark?.parentElement
  if (!inbox) return
  measure(inbox)
  const observer = new ResizeObserver(() => measure(inbox))
  observer.observe(inbox)
  return () => observer.disconnect()
}

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export const usePanelHasRoom = () => useSyncExternalStore(subscribe, () => hasRoom)
