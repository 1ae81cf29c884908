import type { SharedPageProps } from '@/lib/page'
import { currentRouteName } from '@/lib/routes'
import { namePlaces } from '@/offline/connection/placeNames'
import { type BadgeCounts, buildNavigation } from './buildNavigation'
import { isMenuGroup, moduleItems, type Navigation } from './menu'
import { useMenuDetails } from './useMenuDetails'

let last: { from: string; details: unknown; navigation: Navigation } | undefined

/**
 * The menu for the page on screen. Every answer of the server brings the same permissions in a new object:
 * as long as they say the same, the menu stays as it is and nothing of it is drawn again.
 */
export function useNavigation(
  permissionRouteMap: SharedPageProps['permissionRouteMap'],
  auth: SharedPageProps['auth'],
  badges: BadgeCounts,
): Navigation {
  const details = useMenuDetails()
  const from = JSON.stringify([currentRouteName(), permissionRouteMap, auth?.user, badges])
  if (last?.from !== from || last.details !== details) {
    const navigation = buildNavigation(permissionRouteMap, auth, badges, details)
    last = { from, details, navigation }
    if (details)
      namePlaces(() => navigation.flatMap(entry => (isMenuGroup(entry) ? moduleItems(entry) : [entry])))
  }
  return last.navigation
}
