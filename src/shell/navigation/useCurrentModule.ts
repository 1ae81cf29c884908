import { usePage } from '@inertiajs/react'
import { useState } from 'react'
import { currentRouteName } from '@/lib/routes'
import { routeToModule } from './routeToModule'

/** The module whose entries are on show: that of the page, until another one is chosen on it. */
export function useCurrentModule() {
  const { url } = usePage()
  const [place, setPlace] = useState(() => arriveAt(url))
  if (place.url !== url) setPlace(arriveAt(url))

  const { currentModule, detectedModule } = place
  const setCurrentModule = (module: string) => setPlace(here => ({ ...here, currentModule: module }))
  return { currentModule, setCurrentModule, detectedModule }
}

function arriveAt(url: string) {
  const detectedModule: string = routeToModule(currentRouteName()).group ?? 'dashboard'
  return { url, detectedModule, currentModule: detectedModule }
}
