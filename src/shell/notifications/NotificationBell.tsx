/*
 * Fills the shared bell with the WhatsApp inbox's notifications. `useNotifications` holds the
 * list, `useInboxEvents` feeds new ones in through `addNotification`, and each entry becomes a row
 * that is marked as read when opened.
 */
import clsx from 'clsx'
import { MessageCircleMore } from 'lucide-react'
import { useState } from 'react'
import { Bell } from '@/shell/notifications/Bell'
import type { BellProps } from '@/shell/notifications/NotificationControls'
import { NotificationRow } from '@/shell/notifications/NotificationRow'
import { PanelButton } from '@/shell/notifications/PanelButton'
import { useInboxEvents } from '@/shell/notifications/useInboxEvents'
import { type BellSettings, useNotifications } from '@/shell/notifications/useNotifications'

/**
 * `listKey` must match the key that `NotificationControls` reads for the count it shows before
 * this bell has loaded.
 */
const SETTINGS: BellSettings = {
  listKey: 'whatsapp_notificaciones',
  soundKey: 'whatsapp_sonido_notificaciones',
  sound: '/sounds/notification.mp3',
}

/**
 * Kinds that aren't listed here get the plain bell 🔔.
 */
const EMOJI: Record<string, string> = {
  nuevo_mensaje: '💬',
  asignacion: '👤',
  mencion: '📌',
  ventana_expirando: '⏰',
  estado_cambiado: '🔄',
}

/** The bell of the official WhatsApp inbox, with a list of its own. */
export function NotificationBell(props: BellProps) {
  // The key mounts a new bell when the user changes, so no state of the previous user carries
  // over.
  return <UserBell key={props.user?.id} {...props} />
}

/**
 * `defaultOpen` counts only at mounting; from then on `open` lives here.
 */
function UserBell({ user, defaultOpen = false }: BellProps) {
  const notifications = useNotifications(SETTINGS, user)
  const { entries, unread, list, addNotification } = notifications
  const [open, setOpen] = useState(defaultOpen)
  useInboxEvents(user, addNotification)
  return (
    <Bell
      label="Notificaciones"
      icon={<MessageCircleMore className={clsx('size-5', unread > 0 && 'text-success')} aria-hidden />}
      count={unread > 9 ? '9+' : unread}
      open={open}
      onOpenChange={setOpen}
      notifications={notifications}
      actions={<DesktopPermission />}
    >
      {entries.map(entry => (
        <NotificationRow
          key={entry.id}
          entry={entry}
          emoji={EMOJI[entry.tipo] ?? '🔔'}
          onOpen={() => list.markRead(entry.id)}
        />
      ))}
    </Bell>
  )
}

/**
 * Undefined where the browser has no such API, which hides the button below just as a decision
 * already taken does.
 */
const permission = () => ('Notification' in window ? Notification.permission : undefined)

/** Offers notifications outside the page to those who haven't decided yet. */
function DesktopPermission() {
  // Passed as a function, so the browser is asked once, at mounting. Afterwards the state changes
  // only with the answer to the request: "granted" or "denied" removes the button, while "default"
  // leaves it.
  const [state, setState] = useState(permission)
  if (state !== 'default') return null
  return (
    <PanelButton
      title="Permitir notificaciones del navegador (escritorio)"
      onClick={() => void Notification.requestPermission().then(setState)}
    >
      Activar escritorio
    </PanelButton>
  )
}
