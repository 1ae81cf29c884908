import { Menu as Base } from '@base-ui/react/menu'
import clsx from 'clsx'
import type { ReactElement, ReactNode } from 'react'
import { ClosedByWayBack } from '@/ui/floating/ClosedByWayBack'

/** What floats stands outside the page's own landmarks. */
const PLACE = { role: 'region', 'aria-label': 'Menú' } as const

export type MenuProps = {
  trigger: ReactElement
  align?: 'start' | 'end'
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?: (open: boolean) => void
  children: ReactNode
}

/** Actions behind a button. Its entries are `MenuItem` and `MenuSeparator`. */
export function Menu({ trigger, align = 'end', open, defaultOpen, onOpenChange, children }: MenuProps) {
  return (
    <Base.Root open={open} defaultOpen={defaultOpen} onOpenChange={onOpenChange}>
      <Base.Trigger render={trigger} />
      <Base.Portal {...PLACE}>
        <Base.Positioner align={align} sideOffset={4} collisionPadding={8} className="z-50">
          <Base.Popup className="floating max-h-(--available-height) min-w-44 overflow-y-auto p-1">
            <ClosedByWayBack />
            {children}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}

type AnchoredMenuProps = { anchor: HTMLElement; onClose: () => void; children: ReactNode }

export function AnchoredMenu({ anchor, onClose, children }: AnchoredMenuProps) {
  const finalFocus = () => {
    queueMicrotask(() => {
      // An entry may have led to a field.
      if (document.activeElement === document.body) anchor.focus({ preventScroll: true })
    })
    return false
  }
  return (
    <Base.Root open onOpenChange={open => !open && onClose()}>
      <Base.Portal {...PLACE}>
        <Base.Positioner anchor={anchor} align="end" sideOffset={4} collisionPadding={8} className="z-50">
          <Base.Popup className="floating min-w-40 p-1" finalFocus={finalFocus}>
            <ClosedByWayBack />
            {children}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}

export type MenuItemProps = {
  icon?: ReactNode
  onClick?: () => void
  /** An element to be instead of a plain entry, such as a link. */
  render?: ReactElement
  destructive?: boolean
  disabled?: boolean
  /** Left to the caller, for an entry whose request can fail. */
  closeOnClick?: boolean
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
