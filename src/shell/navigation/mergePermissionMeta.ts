/*
 * Joins the server's map of permissions with the client's menu details into one record for each
 * permission. The server decides which permissions appear; details for others are ignored.
 */
import { LayoutList, type LucideIcon } from 'lucide-react'
import type { PermissionRouteEntry, PermissionRouteMap } from '@/lib/page'
import type { MenuDetails } from './menuDetails'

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
  details?: MenuDetails,
): Record<string, MergedPermission> {
  return Object.fromEntries(
    Object.entries(permissionRouteMap).map(([permission, entry]) => {
      // Undefined while no details are given, or when they don't know the permission. The entry
      // then keeps the server's group and routes, with the permission itself as label, an empty
      // subtitle and a general icon.
      const meta = details?.entries[permission]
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
