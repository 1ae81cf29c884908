import type { SharedPageProps } from '@/lib/page'
import { currentRouteName } from '@/lib/routes'
import { type BadgeCounts, buildNavigation } from './buildNavigation'
import type { Navigation } from './menu'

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
  if (last?.from !== from) last = { from, navigation: buildNavigation(permissionRouteMap, auth, badges) }
  return last.navigation
}
