import { Popover } from '@base-ui/react/popover'
import clsx from 'clsx'
import { Bell, Volume2, VolumeX } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Notifications } from '@/shell/notifications/useNotifications'
import { CountBadge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

type BellPanelProps = {
  /** What the button is called. */
  label: string
  icon: ReactNode
  /** How many wait, as the badge writes it. */
  count: number | string
  open: boolean
  onOpenChange: (open: boolean) => void
  notifications: Notifications
  /** Buttons before those that every bell has. */
  actions?: ReactNode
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
  footer,
  children,
}: BellPanelProps) {
  const { entries, list, soundOn, toggleSound } = notifications
  const hasEntries = entries.length > 0
  const Speaker = soundOn ? Volume2 : VolumeX
  return (
    <Popover.Root open={open} onOpenChange={onOpenChange}>
      <Popover.Trigger
        title={label}
        aria-label={count ? `${label}: ${count} sin leer` : label}
        className={buttonClass({ variant: 'ghost', size: 'icon', className: 'relative' })}
      >
        {icon}
        <CountBadge count={count} className="absolute -top-0.5 -right-0.5 ring-2 ring-navbar" />
      </Popover.Trigger>
      <Popover.Portal>
        {/* A click beside the panel closes it and does nothing else. */}
        <Popover.Backdrop className="fixed inset-0 z-50" />
        <Popover.Positioner align="end" sideOffset={6} collisionPadding={8} className="z-50">
          <Popover.Popup className="floating flex max-h-[min(600px,calc(100dvh-5rem))] w-96 max-w-[calc(100vw-1rem)] flex-col overflow-hidden">
            <header className="flex min-h-12 items-center gap-1 border-border border-b py-1 pr-2 pl-4">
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
              <button
                type="button"
                onClick={toggleSound}
                aria-pressed={soundOn}
                aria-label="Sonidos"
                title={soundOn ? 'Silenciar' : 'Activar sonidos'}
                className={buttonClass({ variant: 'ghost', size: 'icon' })}
              >
                <Speaker />
              </button>
            </header>
            {hasEntries ? (
              <ul className="min-h-0 flex-1 divide-y divide-border overflow-y-auto overscroll-contain">
                {children}
              </ul>
            ) : (
              <EmptyState icon={Bell} title="No hay notificaciones" />
            )}
            {footer}
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  )
}

type PanelButtonProps = { onClick: () => void; title?: string; className?: string; children: ReactNode }

export function PanelButton({ className, ...rest }: PanelButtonProps) {
  return (
    <button
      type="button"
      className={buttonClass({
        variant: 'ghost',
        size: 'small',
        className: clsx('max-phone:h-11', className ?? 'text-primary-ink'),
      })}
      {...rest}
    />
  )
}
