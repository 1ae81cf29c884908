/*
 * Joins a bell button to a popover with a heading, the entries or an empty state, and a foot with
 * the sound switch. It keeps no state: the caller owns `open`, while entries, list actions and the
 * sound setting come in through `notifications`. The caller draws the rows itself and passes them
 * as `children`, which lets different bells share this frame and add their own buttons, settings
 * and footer.
 */
import { Popover } from '@base-ui/react/popover'
import { Bell, Volume2, VolumeX } from 'lucide-react'
import type { ReactNode } from 'react'
import { BellButton } from '@/shell/notifications/BellButton'
import { PanelButton } from '@/shell/notifications/PanelButton'
import type { Notifications } from '@/shell/notifications/useNotifications'
import { buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { ClosedByWayBack } from '@/ui/floating/ClosedByWayBack'

export type BellPanelProps = {
  /** What the button is called. */
  label: string
  icon: ReactNode
  /** How many wait, as the badge writes it. */
  count: number | string
  /**
   * Held by the caller, so that the bell can also start open or be closed from within a row.
   */
  open: boolean
  onOpenChange: (open: boolean) => void
  /**
   * What `useNotifications` returned, whole: the panel acts on the same list that the caller's
   * rows are drawn from.
   */
  notifications: Notifications
  /** Buttons before those that every bell has. */
  actions?: ReactNode
  /** Settings that only this bell has. */
  extra?: ReactNode
  /** Beside the switch for sounds. */
  footer?: ReactNode
  /** The entries. */
  children: ReactNode
}

/** A bell and the list that hangs below it. */
export function BellPanel({
  label,
  icon,
  count,
  open,
  onOpenChange,
  notifications,
  actions,
  extra,
  footer,
  children,
}: BellPanelProps) {
  // `entries` is what is drawn now; `list` is the object whose methods change it.
  const { entries, list, soundOn, toggleSound } = notifications
  // Governs both the buttons for the whole list and the choice between rows and empty state. With
  // no entries, `children` isn't drawn even if it was passed.
  const hasEntries = entries.length > 0
  // The capital letter matters: JSX takes a lower-case name for an HTML tag, not for a component
  // held in a variable.
  const Speaker = soundOn ? Volume2 : VolumeX
  return (
    <Popover.Root open={open} onOpenChange={onOpenChange}>
      <Popover.Trigger render={<BellButton label={label} icon={icon} count={count} />} />
      <Popover.Portal>
        {/* A click beside the panel closes it and does nothing else. */}
        <Popover.Backdrop className="fixed inset-0 z-50" />
        <Popover.Positioner align="end" sideOffset={6} collisionPadding={8} className="z-50">
          <Popover.Popup className="floating flex max-h-[min(600px,calc(100dvh-5rem))] w-96 max-w-[calc(100vw-1rem)] flex-col overflow-hidden">
            <ClosedByWayBack />
            <div className="flex min-h-12 flex-wrap items-center justify-end border-border border-b py-1 pr-1.5 pl-4">
              <Popover.Title className="mr-auto font-semibold">Notificaciones</Popover.Title>
              {actions}
              {hasEntries && (
                <>
                  <PanelButton onClick={() => list.markAllRead()}>Marcar todas</PanelButton>
                  <PanelButton className="text-error-ink" onClick={() => list.clear()}>
                    Limpiar
                  </PanelButton>
                </>
              )}
            </div>
            {hasEntries ? (
              <ul className="min-h-0 flex-1 divide-y divide-border overflow-y-auto overscroll-contain">
                {children}
              </ul>
            ) : (
              <EmptyState icon={Bell} title="No hay notificaciones" />
            )}
            {extra}
            <div className="flex min-h-10 items-center justify-between border-border border-t px-2">
              <button
                type="button"
                onClick={toggleSound}
                aria-pressed={soundOn}
                className={buttonClass({ variant: 'ghost', size: 'small', className: 'max-phone:h-11' })}
              >
                <Speaker /> {soundOn ? 'Con sonido' : 'Sin sonido'}
              </button>
              {footer}
            </div>
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  )
}
