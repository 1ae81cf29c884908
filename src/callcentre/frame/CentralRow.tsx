import type { ReactNode } from 'react'
import { Button } from '@/ui/Button'

type CentralRowProps = {
  /** In front of the name: an icon, a colour. */
  mark?: ReactNode
  title: ReactNode
  badge?: ReactNode
  /** Stands below the name, in small text. */
  children?: ReactNode
  actions?: ReactNode
}

/** A record in a card's list: `<ul className={CENTRAL_ROWS}>`. */
export function CentralRow({ mark, title, badge, children, actions }: CentralRowProps) {
  return (
    <li className="flex items-center gap-3 py-2.5 first:pt-0 last:pb-0">
      {mark}
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
          <span className="wrap-anywhere min-w-0 font-medium">{title}</span>
        </div>
        {children && <div className="wrap-anywhere text-muted-foreground text-sm">{children}</div>}
      </div>
      {badge && <span className="shrink-0">{badge}</span>}
      {actions && <span className="flex shrink-0 items-center">{actions}</span>}
    </li>
  )
}

export const CENTRAL_ROWS = 'flex flex-col divide-y divide-border'

type IconActionProps = {
  label: string
  icon: ReactNode
  onClick: () => void
  isDestructive?: boolean
  disabled?: boolean
}

/** A button of a row that shows only a picture. */
export const IconAction = ({ label, icon, onClick, isDestructive, disabled }: IconActionProps) => (
  <Button
    variant="ghost"
    size="icon"
    aria-label={label}
    title={label}
    onClick={onClick}
    disabled={disabled}
    className={isDestructive ? 'text-error-ink' : undefined}
  >
    {icon}
  </Button>
)
