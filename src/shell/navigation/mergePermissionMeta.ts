import { LayoutList, type LucideIcon } from 'lucide-react'
import type { PermissionRouteEntry, PermissionRouteMap } from '@/lib/page'
import { PERMISSION_MENU_META } from './permissionMenuMeta'

export type MergedPermission = PermissionRouteEntry & {
  permission: string
  label: string
  subtitle: string
  icon: LucideIcon
  subgroup?: string
}

/** Lays what the client knows of each permission over what the server says about it. */
export function mergePermissionMeta(
  permissionRouteMap: PermissionRouteMap = {},
): Record<string, MergedPermission> {
  return Object.fromEntries(
    Object.entries(permissionRouteMap).map(([permission, entry]) => {
      const meta = PERMISSION_MENU_META[permission]
      const merged: MergedPermission = {
        ...entry,
        permission,
        label: meta?.label ?? permission,
        subtitle: meta?.subtitle ?? '',
        icon: meta?.icon ?? LayoutList,
        subgroup: meta?.subgroup,
        group: meta?.group ?? entry.group,
        route: meta?.routeName ?? entry.route,
        routePattern: meta?.routePattern ?? entry.routePattern,
      }
      return [permission, merged]
    }),
  )
}
