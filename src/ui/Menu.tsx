import type { MenuItemProps, MenuProps } from '@/ui/floating/Menu'
import { onDemand } from '@/ui/onDemand'
import { onPress } from '@/ui/onPress'

type Kit = typeof import('@/ui/floating/Menu')

let kit: Kit | undefined
const load = async () => {
  kit = await import('@/ui/floating/Menu')
  return kit
}

/** Actions behind a button. Its entries are `MenuItem` and `MenuSeparator`. */
export const Menu = onPress<MenuProps>('menu', () => load().then(({ Menu }) => Menu))
/** A menu that opens beside whatever was pressed: one for all rows of a list. */
export const AnchoredMenu = onDemand(() => load().then(({ AnchoredMenu }) => AnchoredMenu))

// Entries appear in an open menu only: the kit is there by then, and they come with the menu itself.
export function MenuItem(props: MenuItemProps) {
  return kit && <kit.MenuItem {...props} />
}
export function MenuSeparator() {
  return kit && <kit.MenuSeparator />
}
