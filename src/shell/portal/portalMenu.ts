import type { LucideIcon } from 'lucide-react'

export type PortalMenuItem = {
  label: string
  href: string
  /** The path that marks the item as current. */
  match: string
  /** Current on this very page only. */
  exact?: boolean
  icon: LucideIcon
  /** The section's key, as a role lists it. */
  item: string
}
export type PortalMenuGroup = { label?: string; items: PortalMenuItem[] }

/** Without a list everything is allowed; an empty one hides everything. */
export const isAllowed = (allowed: readonly string[] | null | undefined, section: string) =>
  !allowed || allowed.includes(section)

export function visibleGroups(
  groups: readonly PortalMenuGroup[],
  allowed: readonly string[] | null | undefined,
): PortalMenuGroup[] {
  return groups
    .map(group => ({ ...group, items: group.items.filter(({ item }) => isAllowed(allowed, item)) }))
    .filter(({ items }) => items.length > 0)
}

export const isCurrent = ({ match, exact }: Pick<PortalMenuItem, 'match' | 'exact'>, url: string) =>
  exact ? url === match || url === `${match}/` : url.startsWith(match)
