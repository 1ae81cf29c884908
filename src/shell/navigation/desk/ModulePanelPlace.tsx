/*
 * Frames the panel with the module's icon, name and subtitle, and works without children too. The
 * arrow keys are heard on the surrounding `nav`, where key presses from the search field and the
 * entries bubble up, so those need no handlers of their own.
 */
import type { ReactNode } from 'react'
import type { MenuGroup } from '../menu'
import { moveFocusWithArrows } from './moveFocusWithArrows'

/** The module's name above its entries, which come a moment later. */
export function ModulePanelPlace({ module, children }: { module: MenuGroup; children?: ReactNode }) {
  const { name, subtitle, icon: Icon } = module
  return (
    <nav
      aria-label={name}
      onKeyDown={moveFocusWithArrows}
      className="flex h-full w-56 shrink-0 flex-col border-border border-r bg-sidebar text-sidebar-foreground"
    >
      <header className="px-4 pt-3 pb-2.5">
        <h2 className="flex items-center gap-2 font-semibold text-base">
          <Icon className="size-4 shrink-0" />
          <span className="truncate">{name}</span>
        </h2>
        <p className="text-xs opacity-75">{subtitle}</p>
      </header>
      {children}
    </nav>
  )
}
