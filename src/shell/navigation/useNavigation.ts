import type { SharedPageProps } from '@/lib/page'
import { currentRouteName } from '@/lib/routes'
import { namePlaces } from '@/offline/connection/placeNames'
import { type BadgeCounts, buildNavigation } from './buildNavigation'
import { isMenuGroup, moduleItems, type Navigation } from './menu'

let last: { from: string; navigation: Navigation } | undefined

/**
 * The menu for the page on screen. Every answer of the server brings the same permissions in a new object:
 * as long as they say the same, the menu stays as it is and nothing of it is drawn again.
 */
export function useNavigation(
  permissionRouteMap: SharedPageProps['permissionRouteMap'],
  auth: SharedPageProps['auth'],
  badges: BadgeCounts,
): Navigation {
  const from = JSON.stringify([currentRouteName(), permissionRouteMap, auth?.user, badges])
  if (last?.from !== from) {
    const navigation = buildNavigation(permissionRouteMap, auth, badges)
    last = { from, navigation }
    namePlaces(() => navigation.flatMap(entry => (isMenuGroup(entry) ? moduleItems(entry) : [entry])))
  }
  return last.navigation
}
