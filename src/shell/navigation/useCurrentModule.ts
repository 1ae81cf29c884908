import { usePage } from '@inertiajs/react'
import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { currentRouteName } from '@/lib/routes'
import { isMenuGroup, moduleHasCurrent, type Navigation } from './menu'
import { routeToModule } from './routeToModule'

export type CurrentModule = ReturnType<typeof useCurrentModule>

/** The module whose entries are on show: that of the page, until another one is chosen on it. */
export function useCurrentModule(navigation: Navigation = []) {
  const { url } = usePage()
  const [chosen, setChosen] = useState<{ url: string; module: string } | null>(null)
  // Read when a module is chosen: the menu needn't be drawn anew for each address.
  const place = useRef(url)
  useEffect(() => {
    place.current = url
    setChosen(null)
  }, [url])

  const detectedModule: string =
    routeToModule(useRouteName()).group ?? moduleOfCurrentEntry(navigation) ?? 'dashboard'
  const currentModule = chosen?.url === url ? chosen.module : detectedModule
  const setCurrentModule = (module: string) => setChosen({ url: place.current, module })
  return { currentModule, setCurrentModule, detectedModule }
}

/** Some screens have their place in the menu alone. */
const moduleOfCurrentEntry = (navigation: Navigation) =>
  navigation.filter(isMenuGroup).find(moduleHasCurrent)?.id

/** Read anew with every render: the name follows the address bar, and each visit renders anyway. */
const useRouteName = () => useSyncExternalStore(neverChanges, currentRouteName)
const neverChanges = () => () => {}
