/*
 * Joins the row of shortcuts to the panel of module entries on a phone. The current module belongs
 * to the caller and the open state lives here, so a press on a shortcut has to set both.
 */
import { useState } from 'react'
import type { Navigation } from '@/shell/navigation/menu'
import { MobileBottomBar } from '@/shell/navigation/phone/MobileBottomBar'
import type { CurrentModule } from '@/shell/navigation/useCurrentModule'
import { onDemand } from '@/ui/onDemand'

const MobileModulePanel = onDemand(() =>
  import('@/shell/navigation/phone/MobileModulePanel').then(file => file.MobileModulePanel),
)

type PhoneNavigationProps = { navigation: Navigation; modules: CurrentModule }

/** The user's shortcuts, within reach of the thumb, and the entries of the module they open. */
export function PhoneNavigation({ navigation, modules }: PhoneNavigationProps) {
  const { currentModule, setCurrentModule } = modules
  const [panelOpen, setPanelOpen] = useState(false)

  const selectModule = (module: string) => {
    // Compares with the module of this render: the current one toggles the panel, a different one
    // opens it or leaves it open.
    setPanelOpen(module !== currentModule || !panelOpen)
    setCurrentModule(module)
  }
  return (
    <>
      <MobileModulePanel
        navigation={navigation}
        currentModule={currentModule}
        isOpen={panelOpen}
        onClose={() => setPanelOpen(false)}
      />
      <MobileBottomBar navigation={navigation} currentModule={currentModule} onSelectModule={selectModule} />
    </>
  )
}
