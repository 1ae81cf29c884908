/*
 * Draws a panel that slides in from the bottom, left or right edge, on top of Base UI's drawer.
 * The caller owns the open state: the drawer's own ways of closing and the back step both end in
 * `onOpenChange`, and the panel goes only once `open` turns false. The chosen side decides the
 * classes, the swipe direction and which extras appear. Title and footer stay in place while the
 * children scroll between them.
 */
import { Drawer } from '@base-ui/react/drawer'
import clsx from 'clsx'
import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useBackStep } from '@/lib/wayBack'
import { buttonClass } from '@/ui/Button'

export type SheetProps = {
  open: boolean
  onOpenChange: (open: boolean) => void
  title: ReactNode
  description?: ReactNode
  /**
   * Its choices are the keys of `SIDES`, so an entry added there is allowed here at once. Each key
   * but `bottom` also goes to the drawer unchanged as its swipe direction, so it has to be one
   * that the drawer knows.
   */
  side?: keyof typeof SIDES
  footer?: ReactNode
  className?: string
  children: ReactNode
}

/**
 * For each side, `viewport` pushes the panel against its edge and `popup` sizes and moves it. At
 * rest the transform follows the drawer's swipe variable; while starting or ending it is a full
 * 100% beyond the same edge, so axis and sign must agree with the side. A left panel, for example,
 * leaves at -100% on X.
 */
const SIDES = {
  bottom: {
    viewport: 'items-end justify-center',
    popup:
      'max-h-[80dvh] w-full max-w-xl rounded-b-none [transform:translateY(var(--drawer-swipe-movement-y))] data-ending-style:[transform:translateY(100%)] data-starting-style:[transform:translateY(100%)]',
  },
  left: {
    viewport: 'items-stretch justify-start',
    popup:
      'h-full w-[26rem] max-w-[calc(100vw-2rem)] rounded-l-none [transform:translateX(var(--drawer-swipe-movement-x))] data-ending-style:[transform:translateX(-100%)] data-starting-style:[transform:translateX(-100%)]',
  },
  right: {
    viewport: 'items-stretch justify-end',
    popup:
      'h-full w-[26rem] max-w-[calc(100vw-2rem)] rounded-r-none [transform:translateX(var(--drawer-swipe-movement-x))] data-ending-style:[transform:translateX(100%)] data-starting-style:[transform:translateX(100%)]',
  },
}

/**
 * Only the right side has a close button, and its header gets `pr-14` so that a long title doesn't
 * run under it.
 */
export function Sheet({
  open,
  onOpenChange,
  title,
  description,
  side = 'bottom',
  footer,
  className,
  children,
}: SheetProps) {
  // Called on each render, whether open or not, as hooks must be; `open` tells it if there is
  // something to close.
  useBackStep(open, () => onOpenChange(false), { onPhones: true })
  return (
    <Drawer.Root open={open} onOpenChange={onOpenChange} swipeDirection={side === 'bottom' ? 'down' : side}>
      <Drawer.Portal>
        <Drawer.Backdrop className="backdrop z-40" />
        <Drawer.Viewport className={clsx('fixed inset-0 z-40 flex', SIDES[side].viewport)}>
          <Drawer.Popup
            className={clsx(
              'relative flex flex-col border border-border bg-card text-foreground shadow-float outline-none transition-transform duration-300 ease-[cubic-bezier(0.32,0.72,0,1)] data-swiping:duration-0',
              side === 'bottom' && 'rounded-t-[1rem]',
              SIDES[side].popup,
              className,
            )}
          >
            {side === 'bottom' && <div className="mx-auto mt-2 h-1 w-9 shrink-0 rounded-full bg-input" />}
            <header className={clsx('px-5 pt-3 pb-2', side === 'right' && 'pr-14')}>
              <Drawer.Title className="font-semibold text-base">{title}</Drawer.Title>
              {description && (
                <Drawer.Description className="mt-0.5 text-muted-foreground text-sm">
                  {description}
                </Drawer.Description>
              )}
            </header>
            <Drawer.Content className="min-h-0 flex-1 overflow-y-auto overscroll-contain px-5 py-2">
              {children}
            </Drawer.Content>
            {footer && (
              <footer className="flex gap-2 border-border border-t px-5 pt-3 pb-[max(1rem,env(safe-area-inset-bottom))] [&>*]:flex-1">
                {footer}
              </footer>
            )}
            {/* Last, so that the focus begins with what the panel is for. */}
            {side === 'right' && (
              <Drawer.Close
                aria-label="Cerrar"
                className={buttonClass({
                  variant: 'ghost',
                  size: 'icon',
                  className: 'absolute top-1.5 right-3',
                })}
              >
                <X />
              </Drawer.Close>
            )}
          </Drawer.Popup>
        </Drawer.Viewport>
      </Drawer.Portal>
    </Drawer.Root>
  )
}
