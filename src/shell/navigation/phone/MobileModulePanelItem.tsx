/*
 * Draws one entry of the phone's module panel as a MenuItemLink with icon, name and count, and
 * passes presses on to the panel.
 */
import clsx from 'clsx'
import { CountBadge } from '@/ui/Badge'
import { MenuItemLink } from '../MenuItemLink'
import type { MenuItem } from '../menu'

export function MobileModulePanelItem({ item, onItemClick }: { item: MenuItem; onItemClick: () => void }) {
  const { name, icon: Icon, current, badge, external } = item
  // An external entry shows no count even if it has a badge. The pressed colour applies just to
  // entries that aren't current.
  return (
    <MenuItemLink
      item={item}
      onClick={onItemClick}
      className={clsx(
        '-outline-offset-2 flex min-h-12 items-center gap-3 rounded-md px-3 text-base',
        current ? 'bg-sidebar-active font-medium text-sidebar-active-foreground' : 'active:bg-sidebar-hover',
      )}
    >
      <Icon className="size-5 shrink-0" />
      <span className="min-w-0 flex-1 truncate">{name}</span>
      {!external && <CountBadge count={badge} />}
    </MenuItemLink>
  )
}
