import { PERMISSION_MENU_META } from './permissionMenuMeta'
import { SubgroupDefs } from './subgroups'

/** What the menu says of its entries. It grows with every area, so no page waits for it: see `useMenuDetails`. */
export const menuDetails = { entries: PERMISSION_MENU_META, subgroups: SubgroupDefs }

export type MenuDetails = typeof menuDetails
