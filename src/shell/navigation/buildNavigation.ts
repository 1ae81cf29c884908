/*
 * Turns a user's permissions into the menu they see. Permissions are merged with what is known of
 * their entries, filtered, and turned one by one into items, which are pushed into modules
 * prepared empty beforehand. An item without an address is dropped on the way, and a module that
 * ends up without items is dropped at the end. Personal entries and the portal link come after the
 * permissions, since the portal link depends on what these have put in its subgroup.
 */
import { Bot, ExternalLink, House, IdCard, MessageSquare } from 'lucide-react'
import type { AuthUser, PermissionRouteMap } from '@/lib/page'
import { isCurrentRoute, routeIfKnown } from '@/lib/routes'
import { can, tenantId } from '@/lib/user'
import { type MenuBadge, type MenuGroup, type MenuItem, moduleItems, type Navigation } from './menu'
import type { MenuDetails } from './menuDetails'
import { type MergedPermission, mergePermissionMeta } from './mergePermissionMeta'
import { MODULE_IDS, type ModuleGroup, type ModuleGroupId, ModuleGroups } from './moduleGroups'

export type BadgeCounts = { chatInterno?: number; whatsappOficial?: number }

/**
 * One object shared by all menus that carry it, so it must not be changed in place. Its address is
 * fixed and doesn't pass through the route table.
 */
const PORTAL_LINK: MenuItem = {
  name: 'Acceder al Portal',
  subtitle: 'Abrir portal de clientes FS',
  href: '/portal-fieldservice/login',
  icon: ExternalLink,
  current: false,
  external: true,
}

/** They open a module or allow actions, or have an entry of their own. */
const NAV_EXCLUDED_PERMISSIONS = new Set([
  'ver crm',
  'ver qpl',
  'ver finanzas',
  'ver soporte ticket detalle',
  'ver mi asistencia',
  'gestionar configuraciones empresa',
  'gestionar configuraciones globales',
  'ver chat interno',
  'crear conversaciones chat',
  'administrar grupos chat',
  'gestionar asistencia rrhh',
  'exportar asistencia rrhh',
  'configurar asistencia rrhh',
  'ver mis tickets field service',
])

/**
 * The menu of one user on one page: direct links, then each module in which something is open to them. Without the
 * details of its entries it says what a rail needs: the modules, which of them is the page's, and what waits there.
 */
export function buildNavigation(
  permissionRouteMap: PermissionRouteMap | undefined,
  auth: { user: AuthUser | null } | undefined,
  badges: BadgeCounts = {},
  details?: MenuDetails,
): Navigation {
  const user = auth?.user
  const links = directLinks(user, badges)
  // With details, a permission also needs an entry there; without them that check is skipped.
  const permissions = Object.values(mergePermissionMeta(permissionRouteMap, details)).filter(
    ({ permission }) =>
      !NAV_EXCLUDED_PERMISSIONS.has(permission) && (!details || details.entries[permission]),
  )
  // Personal entries are added further down, so whoever has no permission left here gets the
  // direct links alone.
  if (!permissions.length) return links

  const modules = emptyModules(details)
  for (const permission of permissions) {
    const item = permissionItem(permission, user, badges)
    // `placeFor` hands back the module's own array, so pushing fills the menu. An item whose group
    // or subgroup isn't found goes nowhere.
    if (item) placeFor(permission, modules)?.push(item)
  }
  modules.get('mipanel')?.children?.push(...personalItems(user))
  // Without details no module has subgroups, so the portal link is added only to the full menu.
  const portal = modules.get('fieldservice')?.subgroups?.portal_fs?.items
  if (portal?.length) portal.push(PORTAL_LINK)
  // The order is that of `MODULE_IDS`, because a Map keeps the order in which it was filled.
  return [...links, ...[...modules.values()].filter(module => moduleItems(module).length > 0)]
}

function directLinks(user: AuthUser | null | undefined, badges: BadgeCounts): MenuItem[] {
  const dashboard: MenuItem = {
    name: 'Dashboard',
    href: routeIfKnown('dashboard') ?? '/dashboard',
    icon: House,
    current: isCurrentRoute('dashboard'),
  }
  const chat = routeIfKnown('chat.index')
  // The link needs both the server's route and the user's permission.
  if (!chat || !can(user, 'ver chat interno')) return [dashboard]
  return [
    dashboard,
    {
      name: 'Chat Interno',
      href: chat,
      icon: MessageSquare,
      current: isCurrentRoute('chat.*'),
      badge: badges.chatInterno ?? 0,
    },
  ]
}

function emptyModules(details?: MenuDetails): Map<string, MenuGroup> {
  return new Map(MODULE_IDS.map(id => [id, emptyModule(id, ModuleGroups[id], details)]))
}

function emptyModule(
  id: ModuleGroupId,
  { name, subtitle, icon, subgroups, children }: ModuleGroup,
  details?: MenuDetails,
): MenuGroup {
  // Here a module has one flat list even if its group declares subgroups; `placeFor` then falls
  // back to it, so the entries still count towards the module.
  if (!details) return { id, name, subtitle, icon, children: [] }
  // The arrays are new on each call and the subgroup details are copied by the spread, so pushing
  // items never reaches the shared tables. `children` stays undefined where the group declares
  // none.
  return {
    id,
    name,
    subtitle,
    icon,
    subgroups:
      subgroups && Object.fromEntries(subgroups.map(key => [key, { ...details.subgroups[key], items: [] }])),
    children: children && [],
  }
}

function placeFor(
  { group, subgroup }: MergedPermission,
  modules: Map<string, MenuGroup>,
): MenuItem[] | undefined {
  const module = group ? modules.get(group) : undefined
  // A named subgroup that the module lacks gives undefined, not `children`. The module's own list
  // serves entries without a subgroup, and modules without any.
  return module?.subgroups && subgroup ? module.subgroups[subgroup]?.items : module?.children
}

function permissionItem(
  entry: MergedPermission,
  user: AuthUser | null | undefined,
  badges: BadgeCounts,
): MenuItem | undefined {
  const { permission, label, subtitle, icon, routePattern } = entry
  const href = permissionAddress(entry, user)
  if (!href) return undefined
  return {
    name: label,
    subtitle,
    href,
    icon,
    current: !!routePattern && isCurrentRoute(routePattern),
    badge: permission === 'ver chat whatsapp oficial' ? unreadBadge(badges.whatsappOficial) : undefined,
  }
}

/** Field-service pages carry the company in their address, so nobody without a company gets there. */
function permissionAddress(
  { route, routePattern }: MergedPermission,
  user: AuthUser | null | undefined,
): string | undefined {
  // A route of the entry's own wins over its pattern. With neither, the name is empty and so is
  // the result, which `permissionItem` takes as no address.
  const name = route ?? firstRoute(routePattern)
  if (!name?.includes('fieldservice')) return name && routeIfKnown(name)
  const empresa = tenantId(user)
  // For company 7, `fieldservice.portal.index` becomes `/fieldservice/7/portal`.
  return empresa ? routeIfKnown(name, { empresa }) : undefined
}

/** `areas.*` opens `areas.index`; of several alternatives the first one counts. */
function firstRoute(pattern = ''): string | undefined {
  // "crm.contactos.*|crm.empresas.*" gives "crm.contactos.index"; a pattern without a star, such
  // as "crm.duplicados", is a route name already and stays as it is.
  return pattern.split('|')[0]?.replace('.*', '.index')
}

function unreadBadge(count = 0): MenuBadge | undefined {
  if (count <= 0) return undefined
  // 99 is still shown as a number; 100 is the first to become "99+".
  return count > 99 ? '99+' : count
}

function personalItems(user: AuthUser | null | undefined): MenuItem[] {
  // A condition that fails leaves a falsy value in the list, which the `flatMap` below skips.
  const items = [
    can(user, 'ver chat textmebot') && {
      name: 'Mi TextMeBot',
      subtitle: 'Chat TextMeBot',
      route: 'textmebot.chat',
      icon: Bot,
    },
    user?.tieneCredencial && {
      name: 'Mi Credencial',
      subtitle: 'Tu credencial digital',
      route: 'mi-panel.mi-credencial',
      icon: IdCard,
    },
  ]
  return items.flatMap(item => {
    if (!item) return []
    // `route` serves to find the address and the current state, and is kept out of the menu item.
    const { route, ...shown } = item
    const href = routeIfKnown(route)
    return href ? [{ ...shown, href, current: isCurrentRoute(route) }] : []
  })
}
