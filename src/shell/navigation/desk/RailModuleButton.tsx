/*
 * Draws a module's button in the rail. Two independent facts shape it: whether its panel is on
 * show and whether it holds the page on screen. A click only reports the module's id; what follows
 * is up to the caller.
 */
import clsx from 'clsx'
import { CountBadge } from '@/ui/Badge'
import { Tooltip } from '@/ui/Tooltip'
import { type MenuGroup, moduleBadgeTotal } from '../menu'
import { MODULE_STYLES } from '../moduleStyles'
import { RAIL_BADGE, railButtonClass } from './railButton'

type RailModuleButtonProps = {
  item: MenuGroup
  /** Its panel is on show. */
  isActive: boolean
  /** The page on screen is one of its entries. */
  hasCurrent: boolean
  onSelect: (module: string) => void
}

export function RailModuleButton({ item, isActive, hasCurrent, onSelect }: RailModuleButtonProps) {
  const { id, name, icon: Icon } = item
  const { shortLabel, color } = MODULE_STYLES[id]
  // Sums the module's own entries and those of its subgroups: badges of 3 and "99+" make 3 + 100 =
  // 103.
  const badge = moduleBadgeTotal(item)
  // With the panel on show the look is `current` or `open`, depending on the page. Without it the
  // look is `idle`, and a dot marks the module that holds the page.
  return (
    <Tooltip text={name} side="right" delay={150}>
      <button
        type="button"
        aria-expanded={isActive}
        aria-current={hasCurrent || undefined}
        onClick={() => onSelect(id)}
        className={railButtonClass(isActive ? (hasCurrent ? 'current' : 'open') : 'idle')}
      >
        {hasCurrent && !isActive && (
          <span className="absolute -left-0.5 size-1.5 rounded-full bg-sidebar-primary" />
        )}
        <Icon className={clsx('size-[1.125rem]', color)} />
        {shortLabel}
        <CountBadge count={badge} className={RAIL_BADGE} />
      </button>
    </Tooltip>
  )
}
