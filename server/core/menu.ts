import { menuFiles } from './request/discover'
import { routeExists } from './routes'
import { permissionsOf, type StaffUser } from './staff'

type Entry = { group?: string; subgroup?: string; routeName?: string; routePattern?: string }
type MenuRoute = { group?: string; route?: string; routePattern?: string }

let entries: [permission: string, Entry][] = []

export async function loadMenus(): Promise<string[]> {
  const menus = await menuFiles()
  entries = menus.flatMap(menu => Object.entries(menu.default as Record<string, Entry>))
  return entries.map(([permission]) => permission)
}

export const menuEntries = (): readonly (readonly [permission: string, Entry])[] => entries

const others = new Map<string, (user: StaffUser) => boolean>()

/** Shows an entry to some who lack its permission too, such as those who take part in one project. */
export const showEntryTo = (permission: string, isMeant: (user: StaffUser) => boolean) =>
  void others.set(permission, isMeant)

/** The menu entries that this user's permissions open, as far as this server has their screens. */
export function permissionRouteMap(user: StaffUser): Record<string, MenuRoute> {
  const held = new Set(permissionsOf(user))
  const open = entries.filter(
    ([permission, { routeName }]) =>
      (held.has(permission) || others.get(permission)?.(user)) && (!routeName || routeExists(routeName)),
  )
  return Object.fromEntries(
    open.map(([permission, { group, routeName, routePattern }]) => [
      permission,
      { group, route: routeName, routePattern },
    ]),
  )
}
