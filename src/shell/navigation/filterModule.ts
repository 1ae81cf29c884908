import type { MenuGroup, MenuItem } from './menu'

/** The module with only those entries whose name or subtitle contains the text, written with or without accents. */
export function filterModule(module: MenuGroup, searchQuery: string): MenuGroup {
  const text = plain(searchQuery.trim())
  if (!text) return module
  const matches = ({ name, subtitle = '' }: MenuItem) =>
    plain(name).includes(text) || plain(subtitle).includes(text)
  return {
    ...module,
    children: module.children?.filter(matches),
    subgroups:
      module.subgroups &&
      Object.fromEntries(
        Object.entries(module.subgroups).map(([key, subgroup]) => [
          key,
          { ...subgroup, items: subgroup.items.filter(matches) },
        ]),
      ),
  }
}

const plain = (text: string) => text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '')
