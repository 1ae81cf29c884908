/*
 * Opens a floating panel from a button that the caller supplies. The caller may hold `open`; if it
 * is left out, Base UI keeps the state and starts from `defaultOpen`. A phone's way back becomes
 * an Escape inside the panel, so it reaches `onOpenChange` as other ways of closing do.
 */
import { Popover as Base } from '@base-ui/react/popover'
import clsx from 'clsx'
import { type ReactElement, type ReactNode, useId } from 'react'
import { ClosedByWayBack } from '@/ui/floating/ClosedByWayBack'

export type PopoverProps = {
  /** The button that opens it. */
  trigger: ReactElement
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?: (open: boolean) => void
  align?: 'start' | 'center' | 'end'
  side?: 'top' | 'bottom'
  title?: ReactNode
  className?: string
  children: ReactNode
}

export function Popover({
  trigger,
  open,
  defaultOpen,
  onOpenChange,
  align = 'end',
  side = 'bottom',
  title,
  className,
  children,
}: PopoverProps) {
  // Links the popup to its button when there is no title. Each popover gets its own id, so several
  // on a page don't borrow each other's names.
  const triggerId = useId()
  return (
    <Base.Root open={open} defaultOpen={defaultOpen} onOpenChange={onOpenChange}>
      <Base.Trigger id={triggerId} render={trigger} />
      <Base.Portal>
        <Base.Positioner align={align} side={side} sideOffset={6} collisionPadding={8} className="z-50">
          <Base.Popup
            className={clsx('floating max-w-[calc(100vw-1rem)]', className)}
            // Without a title it goes by the name of its button.
            {...(!title && { 'aria-labelledby': triggerId })}
          >
            <ClosedByWayBack />
            {title && <Base.Title className="px-4 pt-3 font-semibold">{title}</Base.Title>}
            {children}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}
