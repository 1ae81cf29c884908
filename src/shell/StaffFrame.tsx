import { Link, usePage } from '@inertiajs/react'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { APP_NAME } from '@/lib/brand'
import type { AuthUser, SharedPageProps } from '@/lib/page'
import { HeaderSlot } from '@/shell/AppLayout'
import { Companions } from '@/shell/Companions'
import { MobileBottomBar } from '@/shell/navigation/MobileBottomBar'
import { MobileModulePanel } from '@/shell/navigation/MobileModulePanel'
import { ModulePanel } from '@/shell/navigation/ModulePanel'
import { ModuleRail } from '@/shell/navigation/ModuleRail'
import { useCurrentModule } from '@/shell/navigation/useCurrentModule'
import { useIsMobileViewport } from '@/shell/navigation/useIsMobileViewport'
import { useNavigation } from '@/shell/navigation/useNavigation'
import { ThemeProvider } from '@/shell/theme/ThemeProvider'
import { UserMenu } from '@/shell/UserMenu'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { useLocalStorage } from '@/shell/useLocalStorage'
import { VersionChecker } from '@/shell/VersionChecker'
import { ApplicationLogo } from '@/ui/ApplicationLogo'
import { AskDialog } from '@/ui/ask'

/** The frame around every staff screen. It is mounted once and stays while screens come and go. */
export function StaffFrame({ children }: { children: ReactNode }) {
  const { auth, permissionRouteMap, branding } = usePage<SharedPageProps>().props
  const isMobile = useIsMobileViewport()
  const navigation = useNavigation(permissionRouteMap, auth, {})
  const modules = useCurrentModule()
  useFlashMessages()

  const Frame = isMobile ? PhoneFrame : DeskFrame
  return (
    <ThemeProvider branding={branding}>
      <Frame navigation={navigation} modules={modules} user={auth?.user ?? null}>
        {children}
      </Frame>
      <VersionChecker />
      <AskDialog />
      <Companions />
    </ThemeProvider>
  )
}

type FrameProps = {
  navigation: ReturnType<typeof useNavigation>
  modules: ReturnType<typeof useCurrentModule>
  user: AuthUser | null
  children: ReactNode
}

function DeskFrame({ navigation, modules, user, children }: FrameProps) {
  const { currentModule, setCurrentModule } = modules
  const [panelOpen, setPanelOpen] = useLocalStorage('module_panel_open', true)
  const [searchQuery, setSearchQuery] = useState('')
  const [headerSlot, setHeaderSlot] = useState<HTMLElement | null>(null)
  useShortcut('b', () => setPanelOpen(!panelOpen))

  const selectModule = (module: string) => {
    setPanelOpen(module !== currentModule || !panelOpen)
    setCurrentModule(module)
    setSearchQuery('')
  }
  return (
    <HeaderSlot value={headerSlot}>
      <header className="sticky top-0 z-20 flex h-16 items-center gap-3 border-border border-b bg-navbar px-4 text-navbar-foreground">
        <Link href="/dashboard" className="flex items-center gap-2.5 rounded-sm">
          <ApplicationLogo className="size-7 text-primary" />
          <span className="font-semibold text-base text-foreground">{APP_NAME}</span>
        </Link>
        <span className="truncate text-muted-foreground">{user?.empresa?.nombre_empresa}</span>
        <div className="ml-auto flex items-center gap-2">
          <UserMenu user={user} />
        </div>
      </header>
      <div className="flex">
        <div className="sticky top-16 z-10 flex h-[calc(100dvh-4rem)] shrink-0">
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
            />
          )}
        </div>
        <div className="flex min-w-0 flex-1 flex-col">
          <div
            ref={setHeaderSlot}
            className="sticky top-16 z-10 flex border-border border-b bg-navbar px-6 text-navbar-foreground empty:hidden"
          />
          <main className="min-w-0 flex-1">{children}</main>
        </div>
      </div>
    </HeaderSlot>
  )
}

function PhoneFrame({ navigation, modules, user, children }: FrameProps) {
  const { currentModule, setCurrentModule } = modules
  const [panelOpen, setPanelOpen] = useState(false)
  const [headerSlot, setHeaderSlot] = useState<HTMLElement | null>(null)

  const selectModule = (module: string) => {
    setPanelOpen(module !== currentModule || !panelOpen)
    setCurrentModule(module)
  }
  return (
    <HeaderSlot value={headerSlot}>
      <header className="sticky top-0 z-20 flex min-h-13 items-center gap-2 border-border border-b bg-navbar px-4 pt-[env(safe-area-inset-top)] text-navbar-foreground">
        <div ref={setHeaderSlot} className="flex min-w-0 flex-1" />
        {currentModule === 'dashboard' && <UserMenu user={user} />}
      </header>
      <main className="pb-[calc(5rem+env(safe-area-inset-bottom))]">{children}</main>
      <MobileModulePanel
        navigation={navigation}
        currentModule={currentModule}
        isOpen={panelOpen}
        onClose={() => setPanelOpen(false)}
      />
      <MobileBottomBar navigation={navigation} currentModule={currentModule} onSelectModule={selectModule} />
    </HeaderSlot>
  )
}

function useShortcut(key: string, action: () => void): void {
  const pressed = useEffectEvent((event: KeyboardEvent) => {
    if (!event.ctrlKey || event.altKey || event.shiftKey || event.key.toLowerCase() !== key) return
    event.preventDefault()
    action()
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => pressed(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [])
}
