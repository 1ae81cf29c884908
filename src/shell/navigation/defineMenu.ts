import type { LucideIcon } from 'lucide-react'
import type { ModuleGroupId, ModuleGroups } from './moduleGroups'

type SubgroupOf<Group> = Group extends { subgroups: readonly (infer Key)[] }
  ? Group extends { children: true }
    ? { subgroup?: Key }
    : { subgroup: Key }
  : { subgroup?: undefined }

/** A module, with one of its subgroups where the module doesn't hold entries of its own. */
type MenuPlace = {
  [Id in ModuleGroupId]: { group: Id } & SubgroupOf<(typeof ModuleGroups)[Id]>
}[ModuleGroupId]

export type MenuEntry = MenuPlace & {
  label: string
  subtitle: string
  icon: LucideIcon
  /** The named route that the entry opens; left out, it is the index of the pattern: `areas.index`. */
  routeName?: string
  /** The routes on which the entry is the current one, as `isCurrentRoute` reads them: `areas.*`. */
  routePattern: string
}

/**
 * An area's part of the menu: each entry stands under the permission that shows it. The local server reads these
 * files too, so they import nothing that needs a browser.
 */
export function defineMenu(entries: Record<string, MenuEntry>): Record<string, MenuEntry> {
  return entries
}
