import type { ReactNode } from 'react'
import { Store, useStore } from '@/lib/store'
import { onDemand } from '@/ui/onDemand'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

export const ClientInfoSidebar = onDemand(
  () => import('@/messaging/officialInbox/client/ClientInfoSidebar').then(file => file.ClientInfoSidebar),
  () => <PlaceholderRows rows={8} />,
)

export const PANEL = 'Información del cliente'

/** Beside an open conversation, as far as the window goes: what floats at its edge leaves room below the last section. */
export const SidePanel = ({ label, children }: { label: string; children: ReactNode }) => (
  <aside
    aria-label={label}
    className="-mr-(--dock) flex w-72 shrink-0 flex-col gap-2 overflow-y-auto border-border border-l bg-background p-2 pb-32 2xl:w-88"
  >
    {children}
  </aside>
)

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
