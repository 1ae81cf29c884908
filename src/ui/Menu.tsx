import type { MenuItemProps, MenuProps } from '@/ui/floating/Menu'
import { onDemand } from '@/ui/onDemand'

const kit = () => import('@/ui/floating/Menu')

/** Actions behind a button. Its entries are `MenuItem` and `MenuSeparator`. */
export const Menu = onDemand<MenuProps>(
  () => kit().then(({ Menu }) => Menu),
  ({ trigger }) => trigger,
)
export const MenuItem = onDemand<MenuItemProps>(() => kit().then(({ MenuItem }) => MenuItem))
export const MenuSeparator = onDemand(() => kit().then(({ MenuSeparator }) => MenuSeparator))
/** A menu that opens beside whatever was pressed: one for all rows of a list. */
export const AnchoredMenu = onDemand(() => kit().then(({ AnchoredMenu }) => AnchoredMenu))
