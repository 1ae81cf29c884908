import { Menu as Base } from '@base-ui/react/menu'
import clsx from 'clsx'
import type { ReactElement, ReactNode } from 'react'

type MenuProps = { trigger: ReactElement; align?: 'start' | 'end'; children: ReactNode }

/** Actions behind a button. Its entries are `MenuItem` and `MenuSeparator`. */
export function Menu({ trigger, align = 'end', children }: MenuProps) {
  return (
    <Base.Root>
      <Base.Trigger render={trigger} />
      <Base.Portal>
        <Base.Positioner align={align} sideOffset={4} collisionPadding={8} className="z-50">
          <Base.Popup className="floating min-w-44 p-1">{children}</Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}

type MenuItemProps = {
  icon?: ReactNode
  onClick?: () => void
  /** An element to be instead of a plain entry, such as a link. */
  render?: ReactElement
  destructive?: boolean
  disabled?: boolean
  children: ReactNode
}

export function MenuItem({ icon, destructive, children, ...rest }: MenuItemProps) {
  return (
    <Base.Item
      className={clsx('choice [&>svg]:size-4 [&>svg]:text-muted-foreground', destructive && 'text-error-ink')}
      {...rest}
    >
      {icon}
      {children}
    </Base.Item>
  )
}

export function MenuSeparator() {
  return <Base.Separator className="my-1 h-px bg-border" />
}
