/*
 * Draws one session with its device, address and last activity, and lets the user ask to close it.
 * The row keeps no state: isClosing comes from the parent, onAsk requests the password form and
 * onDone takes it away again.
 */
import clsx from 'clsx'
import { Clock, Globe, LogOut, Monitor, Smartphone, Tablet } from 'lucide-react'
import type { SessionRecord } from '@/accounts/model/sessions'
import { CloseSessionForm } from '@/accounts/sessions/CloseSessionForm'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

/**
 * The keys are the device types as they arrive in the session record; word is the text shown
 * beside the icon on wider screens.
 */
const DEVICES = {
  mobile: { icon: Smartphone, word: 'Móvil' },
  tablet: { icon: Tablet, word: 'Tablet' },
  desktop: { icon: Monitor, word: 'Escritorio' },
}
/**
 * A type that isn't listed, such as "tv", gets the desktop look. The two comparisons also narrow
 * the string, so that TypeScript accepts it as a key of DEVICES.
 */
const deviceLook = (type: string) =>
  type === 'mobile' || type === 'tablet' ? DEVICES[type] : DEVICES.desktop

type SessionRowProps = {
  session: SessionRecord
  isOnline: boolean
  /** Asks for the password at the moment. */
  isClosing: boolean
  /**
   * Reaches the parent from the row's button, which the current session doesn't have.
   */
  onAsk: () => void
  /**
   * Called after the session was closed as well as when the user gives up.
   */
  onDone: () => void
}

export function SessionRow({ session, isOnline, isClosing, onAsk, onDone }: SessionRowProps) {
  const { device, is_current_device: isCurrent } = session
  const { icon: Icon, word } = deviceLook(device.device_type)
  // Used twice: as the visible heading and in the button's aria-label, where it tells apart
  // buttons that otherwise look alike.
  const name = `${device.browser} — ${device.platform}`
  return (
    <li className={clsx('border-border border-t px-4 py-3', isCurrent && 'bg-muted/60')}>
      <div className="flex items-center gap-3">
        <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground">
          <Icon className="size-4" aria-hidden />
        </span>
        <div className="min-w-0 flex-1">
          <p className="flex flex-wrap items-center gap-x-2 gap-y-1 font-medium">
            {name}
            {isCurrent && <Badge tone="success">Esta sesión</Badge>}
          </p>
          <p className="flex flex-wrap items-center gap-x-3 text-muted-foreground text-xs [&_svg]:size-3.5">
            <span className="inline-flex items-center gap-1">
              <Globe aria-hidden />
              {session.ip_address || 'IP desconocida'}
            </span>
            <span className="inline-flex items-center gap-1">
              <Clock aria-hidden />
              {session.last_active}
            </span>
            <span className="max-phone:hidden">{word}</span>
          </p>
        </div>
        {!isCurrent && (
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Cerrar la sesión de ${name}`}
            title="Cerrar sesión"
            aria-expanded={isClosing}
            disabled={!isOnline}
            onClick={onAsk}
          >
            <LogOut />
          </Button>
        )}
      </div>
      {isClosing && <CloseSessionForm session={session.id} onDone={onDone} />}
    </li>
  )
}
