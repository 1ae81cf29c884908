import type { MenuEntry } from './defineMenu'

const menus = import.meta.glob<Record<string, MenuEntry>>('../../*/menu.ts', {
  eager: true,
  import: 'default',
})

/** The menu entries of all areas by the permission that shows them. */
export const PERMISSION_MENU_META: Record<string, MenuEntry | undefined> = Object.assign(
  {},
  ...Object.values(menus),
)
