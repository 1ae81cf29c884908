/*
 * Draws one entry of the panel as a link with icon, name and badge, marked when it is the current
 * page. The compact form, used under a subgroup heading, is lower and leaves out the subtitle.
 */
import clsx from 'clsx'
import { CountBadge } from '@/ui/Badge'
import { MenuItemLink } from '../MenuItemLink'
import type { MenuItem } from '../menu'

type ModulePanelItemProps = { item: MenuItem; onItemClick?: () => void; compact?: boolean }

export function ModulePanelItem({ item, onItemClick, compact = false }: ModulePanelItemProps) {
  // The icon gets a capitalised name because JSX takes a lower-case tag for an HTML element. An
  // external entry shows no badge, even if it has one.
  const { name, subtitle, icon: Icon, current, badge, external } = item
  return (
    <MenuItemLink
      item={item}
      onClick={onItemClick}
      className={clsx(
        '-outline-offset-2 flex items-center gap-2.5 rounded-sm px-2',
        compact ? 'min-h-8 py-1' : 'min-h-11 py-1',
        current ? 'bg-sidebar-active font-medium text-sidebar-active-foreground' : 'hover:bg-sidebar-hover',
      )}
    >
      <Icon className="size-4 shrink-0" />
      <span className="min-w-0 flex-1">
        <span className="line-clamp-2">{name}</span>
        {!compact && subtitle && (
          <span className={clsx('line-clamp-2 text-2xs', !current && 'opacity-75')}>{subtitle}</span>
        )}
      </span>
      {!external && <CountBadge count={badge} />}
    </MenuItemLink>
  )
}
