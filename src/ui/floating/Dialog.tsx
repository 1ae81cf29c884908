/*
 * Draws a modal window with a heading, a body that scrolls by itself and an optional foot. The
 * caller holds `open`: the close button, Escape, a press beside the window and a phone's way back
 * only ask through `onOpenChange`, and the window stays until `open` comes back false.
 */
import { Dialog as Base } from '@base-ui/react/dialog'
import clsx from 'clsx'
import { X } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { useBackStep } from '@/lib/wayBack'
import { buttonClass } from '@/ui/Button'
import { DialogFooter } from '@/ui/Dialog'

export type DialogProps = {
  open: boolean
  /** `how`: nothing for a phone's way back. */
  onOpenChange: (open: boolean, how?: { reason: string }) => void
  title: ReactNode
  description?: ReactNode
  /** Buttons at the foot, the main one last. */
  footer?: ReactNode
  className?: string
  /** A stray press beside it would cost something: only its buttons and Escape close it. */
  staysOpen?: boolean
  children?: ReactNode
}

/**
 * The fallback for the first focus, taken when nothing in the body carries `data-first-focus`.
 * Hidden inputs and disabled controls are passed over, as they can't hold the focus.
 */
const FIRST_CONTROL = ':is(input, textarea, select, button):not([type="hidden"], :disabled)'

export function Dialog(props: DialogProps) {
  const { open, onOpenChange, title, description, footer, className, staysOpen, children } = props
  // Holds the body alone, so the search for a first control doesn't stop at the close button,
  // which comes earlier in the heading. Without children it stays null, and `true` leaves the
  // choice to Base UI.
  const content = useRef<HTMLDivElement>(null)
  // `staysOpen` has no say here: it only stops presses outside, so the way back still asks to
  // close.
  useBackStep(open, () => onOpenChange(false), { onPhones: true })
  return (
    <Base.Root open={open} onOpenChange={onOpenChange} disablePointerDismissal={staysOpen}>
      <Base.Portal>
        <Base.Backdrop className="backdrop z-40" />
        <Base.Popup
          initialFocus={() =>
            content.current?.querySelector<HTMLElement>('[data-first-focus]') ??
            content.current?.querySelector<HTMLElement>(FIRST_CONTROL) ??
            true
          }
          className={clsx('floating dialog', className)}
        >
          <header className="flex items-start justify-between gap-4 px-5 py-4">
            <div className="min-w-0">
              <Base.Title className="font-semibold text-base">{title}</Base.Title>
              {description && (
                <Base.Description className="mt-1 text-muted-foreground">{description}</Base.Description>
              )}
            </div>
            <Base.Close
              aria-label="Cerrar"
              className={buttonClass({ variant: 'ghost', size: 'icon', className: '-mt-1 -mr-2' })}
            >
              <X />
            </Base.Close>
          </header>
          {children && (
            <div ref={content} className="min-h-0 overflow-y-auto px-5 pt-0.5 pb-4">
              {children}
            </div>
          )}
          {footer && <DialogFooter>{footer}</DialogFooter>}
        </Base.Popup>
      </Base.Portal>
    </Base.Root>
  )
}
