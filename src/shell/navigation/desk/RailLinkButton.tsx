/*
 * Draws a direct link in the rail, which opens its page at once instead of a panel.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { CountBadge } from '@/ui/Badge'
import { Tooltip } from '@/ui/Tooltip'
import type { MenuItem } from '../menu'
import { MODULE_STYLES } from '../moduleStyles'
import { RAIL_BADGE, railButtonClass } from './railButton'

export function RailLinkButton({ item }: { item: MenuItem }) {
  const { name, href, icon: Icon, current, badge } = item
  // Direct links have no id, so the name picks the style: "Dashboard" is shown as "Inicio", and a
  // link of any other name gets the label and colour of the chat.
  const { shortLabel, color } = MODULE_STYLES[name === 'Dashboard' ? 'dashboard' : 'chat']
  return (
    <Tooltip text={name} side="right" delay={150}>
      <Link
        href={href}
        aria-current={current ? 'page' : undefined}
        className={railButtonClass(current ? 'current' : 'idle')}
      >
        <Icon className={clsx('size-[1.125rem]', color)} />
        {shortLabel}
        <CountBadge count={badge} className={RAIL_BADGE} />
      </Link>
    </Tooltip>
  )
}
