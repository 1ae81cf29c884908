import type { SharedPageProps } from '@/lib/page'
import { type BadgeCounts, buildNavigation } from './buildNavigation'
import type { Navigation } from './menu'

/** The menu for the page on screen. Every visit brings new page props, and with them a new menu. */
export function useNavigation(
  permissionRouteMap: SharedPageProps['permissionRouteMap'],
  auth: SharedPageProps['auth'],
  { chatInterno, whatsappOficial }: BadgeCounts,
): Navigation {
  return buildNavigation(permissionRouteMap, auth, { chatInterno, whatsappOficial })
}
