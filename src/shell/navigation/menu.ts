import type { LucideIcon } from 'lucide-react'
import type { ModuleGroupId } from './moduleGroups'

export type MenuItem = {
  name: string
  subtitle?: string
  href: string
  icon: LucideIcon
  /** Whether the page on screen is this entry's. */
  current: boolean
  badge?: MenuBadge
  /** Opens outside the client. */
  external?: boolean
}

export type MenuBadge = number | '99+'

export type MenuSubgroup = { name: string; icon: LucideIcon; items: MenuItem[] }

export type MenuGroup = {
  id: ModuleGroupId
  name: string
  subtitle: string
  icon: LucideIcon
  subgroups?: Record<string, MenuSubgroup>
  children?: MenuItem[]
}

/** The menu: direct links first, then the modules. */
export type Navigation = (MenuItem | MenuGroup)[]

export const isMenuGroup = (entry: MenuItem | MenuGroup): entry is MenuGroup => 'id' in entry
export const isDirectLink = (entry: MenuItem | MenuGroup): entry is MenuItem => !('id' in entry)

export function findModule(navigation: Navigation, id: string): MenuGroup | undefined {
  return navigation.filter(isMenuGroup).find(group => group.id === id)
}

/** The module's own entries, then those of its subgroups. */
export function moduleItems({ children = [], subgroups = {} }: MenuGroup): MenuItem[] {
  return [...children, ...Object.values(subgroups).flatMap(subgroup => subgroup.items)]
}

export function moduleHasCurrent(group: MenuGroup): boolean {
  return moduleItems(group).some(item => item.current)
}

/** What waits in the module; one entry beyond 99 puts the whole module beyond it. */
export function moduleBadgeTotal(group: MenuGroup): number {
  return moduleItems(group).reduce((total, { badge = 0 }) => total + (badge === '99+' ? 100 : badge), 0)
}
