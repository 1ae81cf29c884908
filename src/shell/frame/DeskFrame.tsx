/*
 * Lays out the desk view: a top bar, the module rail, a panel that can be folded away, and the
 * page. The current module is owned by the caller, the open state of the panel goes through local
 * storage, and the search text lives only in this component. Choosing a module in the rail touches
 * all three, while the toggle button and Ctrl+B change only the panel. The page is wrapped in a
 * context that carries the element above it, so that content from further down can be placed
 * there.
 */
import { Link } from '@inertiajs/react'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { APP_NAME } from '@/lib/brand'
import type { AuthUser } from '@/lib/page'
import { HeaderSlot } from '@/shell/AppLayout'
import { TopBarControls } from '@/shell/frame/TopBarControls'
import { ModulePanel } from '@/shell/navigation/ModulePanel'
import { ModuleRail } from '@/shell/navigation/ModuleRail'
import type { Navigation } from '@/shell/navigation/menu'
import type { useCurrentModule } from '@/shell/navigation/useCurrentModule'
import type { PermissionLiveReload } from '@/shell/realtime/usePermissionLiveReload'
import { useLocalStorage } from '@/shell/useLocalStorage'
import { ApplicationLogo } from '@/ui/ApplicationLogo'

export type FrameProps = {
  navigation: Navigation
  /**
   * Taken from the hook's return type, so the props follow whatever the hook gives back.
   */
  modules: ReturnType<typeof useCurrentModule>
  live: PermissionLiveReload
  user: AuthUser | null
  children: ReactNode
}

/** Top bar, module rail, module panel and the screen beside them. */
export function DeskFrame({ navigation, modules, live, user, children }: FrameProps) {
  const { currentModule, setCurrentModule } = modules
  const [panelOpen, setPanelOpen] = useLocalStorage('module_panel_open', true)
  const [searchQuery, setSearchQuery] = useState('')
  // State and not a ref: the element exists only after the first render, and setting it renders
  // again so that the context passes it on. Until then the value is null.
  const [headerSlot, setHeaderSlot] = useState<HTMLElement | null>(null)
  useShortcut('b', () => setPanelOpen(!panelOpen))

  const selectModule = (module: string) => {
    // With "a" open, choosing "a" closes the panel and choosing "b" keeps it open; with the panel
    // closed, either one opens it.
    setPanelOpen(module !== currentModule || !panelOpen)
    setCurrentModule(module)
    // A search typed for one module would otherwise filter the entries of the next.
    setSearchQuery('')
  }
  return (
    <HeaderSlot value={headerSlot}>
      <header className="sticky top-(--banner) z-20 flex h-16 items-center gap-3 border-border border-b bg-navbar px-4 text-navbar-foreground">
        <Link href={route('dashboard')} className="flex items-center gap-2.5 rounded-sm">
          <ApplicationLogo className="size-7 text-primary" />
          <span className="font-semibold text-base">{APP_NAME}</span>
        </Link>
        <span className="truncate opacity-75">{user?.empresa?.nombre_empresa}</span>
        <div className="ml-auto flex items-center gap-2">
          <TopBarControls user={user} />
        </div>
      </header>
      <div className="flex">
        <div className="sticky top-[calc(4rem+var(--banner))] z-10 flex h-[calc(100dvh-4rem-var(--banner))] shrink-0">
          <ModuleRail
            navigation={navigation}
            currentModule={currentModule}
            onSelectModule={selectModule}
            panelOpen={panelOpen}
            onTogglePanel={() => setPanelOpen(!panelOpen)}
          />
          {panelOpen && (
            <ModulePanel
              navigation={navigation}
              currentModule={currentModule}
              searchQuery={searchQuery}
              onSearchChange={setSearchQuery}
              sidebarConnected={live.isConnected}
              lastUpdate={live.lastUpdate}
            />
          )}
        </div>
        <div className="flex min-w-0 flex-1 flex-col">
          <div
            ref={setHeaderSlot}
            className="sticky top-[calc(4rem+var(--banner))] z-10 flex border-border border-b bg-navbar px-6 text-navbar-foreground empty:hidden"
          />
          <main className="min-w-0 flex-1">{children}</main>
        </div>
      </div>
    </HeaderSlot>
  )
}

function useShortcut(key: string, action: () => void): void {
  // Sees the action of the latest render. A plain closure in the effect below would keep the first
  // `panelOpen` and set the same value at every press.
  const pressed = useEffectEvent((event: KeyboardEvent) => {
    // Lower case, because Caps Lock turns the key into "B". Combinations with Alt or Shift are
    // left to others.
    if (!event.ctrlKey || event.altKey || event.shiftKey || event.key.toLowerCase() !== key) return
    event.preventDefault()
    action()
  })
  // No dependencies, so one listener serves from mount to unmount; removal needs the very same
  // function.
  useEffect(() => {
    const listener = (event: KeyboardEvent) => pressed(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [])
}
