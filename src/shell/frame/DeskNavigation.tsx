/*
 * Shows the module rail and, beside it or floating over the page, the panel of the current module.
 * The width of the screen decides which state holds the panel open: a stored one on wide screens,
 * a passing one on small ones. Rail clicks and Ctrl+B both end in `selectModule`, so opening,
 * closing and clearing the search follow one rule. The panel's code is loaded on demand together
 * with the menu details.
 */
import clsx from 'clsx'
import { useEffect, useEffectEvent, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { ModulePanelPlace } from '@/shell/navigation/desk/ModulePanelPlace'
import { ModuleRail } from '@/shell/navigation/desk/ModuleRail'
import { findModule, isMenuGroup, type Navigation } from '@/shell/navigation/menu'
import type { CurrentModule } from '@/shell/navigation/useCurrentModule'
import { fetchMenuDetails } from '@/shell/navigation/useMenuDetails'
import type { PermissionLiveReload } from '@/shell/realtime/usePermissionLiveReload'
import { useLocalStorage } from '@/shell/useLocalStorage'
import { onDemand } from '@/ui/onDemand'

const ModulePanel = onDemand(
  async () => {
    // Both start at once, and the panel appears only when both are there. The details are awaited
    // but not used here; if either fails, the whole load fails.
    const [{ ModulePanel }] = await Promise.all([
      import('@/shell/navigation/desk/ModulePanel'),
      fetchMenuDetails(),
    ])
    return ModulePanel
  },
  ({ navigation, currentModule }) => {
    // Stands in for the panel from the same props. An id that matches no module draws nothing.
    const module = findModule(navigation, currentModule)
    return module && <ModulePanelPlace module={module} />
  },
)

type DeskNavigationProps = { navigation: Navigation; modules: CurrentModule; live: PermissionLiveReload }

/** The module rail, and beside it the entries of one module. */
export function DeskNavigation({ navigation, modules, live }: DeskNavigationProps) {
  const { currentModule, setCurrentModule } = modules
  const { isOnline } = useNetworkInfo()
  // 1280 pixels at the usual font size of 16.
  const isSmall = useMediaQuery('(width < 80rem)')
  const [keptOpen, keepOpen] = useLocalStorage('module_panel_open', true)
  // Starts closed, so on a small screen the panel does not cover the page until it is asked for.
  const [floats, setFloats] = useState(false)
  // Both hooks run at every render and only the pair in use is chosen here. Closing the floating
  // panel therefore leaves the stored choice for wide screens as it was.
  const [panelOpen, setPanelOpen] = isSmall ? [floats, setFloats] : [keptOpen, keepOpen]
  const [searchQuery, setSearchQuery] = useState('')
  // The stored state can say open while the current module is not in the menu; then there is
  // nothing to show, and the rail is told so.
  const isShown = panelOpen && findModule(navigation, currentModule) !== undefined

  const selectModule = (module: string) => {
    // Compares with what is really shown: choosing the shown module closes it, any other opens.
    // The current one also opens if it was hidden.
    setPanelOpen(module !== currentModule || !isShown)
    setCurrentModule(module)
    setSearchQuery('')
  }
  const leavePanel = () => {
    // Touches the passing state alone; it is handed to the panel only on small screens.
    setFloats(false)
    setSearchQuery('')
  }
  // The home page belongs to no module: there the panel opens with the first one.
  const togglePanel = () => {
    // With a module current, this selects it again, which flips the panel. Otherwise the first
    // group becomes current and opens. A menu without groups does nothing.
    const module = findModule(navigation, currentModule) ?? navigation.find(isMenuGroup)
    if (module) selectModule(module.id)
  }
  useShortcut('b', togglePanel)
  return (
    <div
      data-desk-menu
      className={clsx(
        'sticky top-[calc(4rem+var(--banner))] flex h-[calc(100dvh-4rem-var(--banner))] shrink-0',
        isSmall ? 'z-20' : 'z-10',
      )}
    >
      <ModuleRail
        navigation={navigation}
        currentModule={currentModule}
        onSelectModule={selectModule}
        panelOpen={isShown}
        onTogglePanel={togglePanel}
      />
      {isShown && (
        // On a small desk the page needs the room: there the panel stands over it, for as long as somebody chooses.
        <div className={clsx(isSmall ? 'absolute inset-y-0 left-16 shadow-float' : 'contents')}>
          <ModulePanel
            navigation={navigation}
            currentModule={currentModule}
            searchQuery={searchQuery}
            onSearchChange={setSearchQuery}
            onItemClick={() => setSearchQuery('')}
            onLeave={isSmall ? leavePanel : undefined}
            sidebarConnected={live.isConnected && isOnline}
            lastUpdate={live.lastUpdate}
          />
        </div>
      )}
    </div>
  )
}

/** With the Ctrl key. */
function useShortcut(key: string, action: () => void): void {
  // Calls the newest `togglePanel`, so module, width and open state are those of the latest
  // render.
  const pressed = useEffectEvent((event: KeyboardEvent) => {
    if (!event.ctrlKey || event.altKey || event.shiftKey || event.key.toLowerCase() !== key) return
    // Only after the check, so other keys keep what the browser does with them.
    event.preventDefault()
    action()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => pressed(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [])
}
