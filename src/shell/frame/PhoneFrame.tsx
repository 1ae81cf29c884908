import { useState } from 'react'
import { HeaderSlot } from '@/shell/AppLayout'
import type { FrameProps } from '@/shell/frame/DeskFrame'
import { TopBarControls } from '@/shell/frame/TopBarControls'
import { MobileBottomBar } from '@/shell/navigation/MobileBottomBar'
import { MobileModulePanel } from '@/shell/navigation/MobileModulePanel'

/** The screen's own header on top, shortcuts at the bottom, within reach of the thumb. */
export function PhoneFrame({ navigation, modules, user, children }: FrameProps) {
  const { currentModule, setCurrentModule } = modules
  const [panelOpen, setPanelOpen] = useState(false)
  const [headerSlot, setHeaderSlot] = useState<HTMLElement | null>(null)

  const selectModule = (module: string) => {
    setPanelOpen(module !== currentModule || !panelOpen)
    setCurrentModule(module)
  }
  return (
    <HeaderSlot value={headerSlot}>
      <header className="sticky top-(--banner) z-20 flex min-h-13 items-center gap-2 border-border border-b bg-navbar px-4 pt-(--inset-top) text-navbar-foreground">
        <div ref={setHeaderSlot} className="flex min-w-0 flex-auto" />
        {/* Screens need the room for their own buttons; the account waits at home. */}
        <TopBarControls user={currentModule === 'dashboard' ? user : null} />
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
