/*
 * Lays out the phone view: a sticky bar, a strip under it, the screen itself, and the shortcuts
 * with the panel they open. The module being looked at comes from the caller through `modules`,
 * while whether the panel is open is known only here. A press on a shortcut changes both, and
 * closing the panel leaves the module as it was.
 */
import { Link } from '@inertiajs/react'
import { useState } from 'react'
import { APP_NAME } from '@/lib/brand'
import { HeaderSlot } from '@/shell/AppLayout'
import type { FrameProps } from '@/shell/frame/DeskFrame'
import { TopBarControls } from '@/shell/frame/TopBarControls'
import { MobileBottomBar } from '@/shell/navigation/MobileBottomBar'
import { MobileModulePanel } from '@/shell/navigation/MobileModulePanel'
import { ApplicationLogo } from '@/ui/ApplicationLogo'

/** What waits and what is new stays on top, shortcuts at the bottom, within reach of the thumb. */
export function PhoneFrame({ navigation, modules, user, children }: FrameProps) {
  const { currentModule, setCurrentModule } = modules
  const [panelOpen, setPanelOpen] = useState(false)
  // Null on the first render. The strip's ref then stores its element here, and that second render
  // hands it to whoever reads `HeaderSlot`, so readers must cope with null.
  const [headerSlot, setHeaderSlot] = useState<HTMLElement | null>(null)

  const selectModule = (module: string) => {
    // With `ventas` current and open, pressing `ventas` closes the panel, and pressing another
    // module keeps it open with the new entries.
    setPanelOpen(module !== currentModule || !panelOpen)
    setCurrentModule(module)
  }
  return (
    <HeaderSlot value={headerSlot}>
      <header className="sticky top-(--banner) z-20 flex h-[calc(3.25rem+var(--inset-top))] items-center gap-1 border-border border-b bg-navbar pt-(--inset-top) pr-3 pl-4 text-navbar-foreground">
        <Link href={route('dashboard')} className="flex min-w-0 items-center gap-2 rounded-sm">
          <ApplicationLogo className="size-6 shrink-0 text-primary" />
          <span className="truncate font-medium">{user?.empresa?.nombre_empresa ?? APP_NAME}</span>
        </Link>
        <div className="ml-auto flex shrink-0 items-center gap-1">
          <TopBarControls user={user} />
        </div>
      </header>
      <div
        ref={setHeaderSlot}
        className="flex border-border border-b bg-navbar px-4 text-navbar-foreground empty:hidden"
      />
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
