/*
 * Gathers the user's general notifications under one bell. Three hooks work on a single list:
 * `useNotifications` creates it, `useCompanyEvents` adds to it through `addNotification`, and
 * `useMissedNotices` is given the list itself. Unlike the WhatsApp bell, its rows can be removed
 * and can lead somewhere, and its panel links to the history.
 */
import { Link } from '@inertiajs/react'
import { Bell as BellIcon } from 'lucide-react'
import { useState } from 'react'
import { openTarget } from '@/lib/openTarget'
import { routeIfKnown } from '@/lib/routes'
import { Bell } from '@/shell/notifications/Bell'
import type { BellProps } from '@/shell/notifications/NotificationControls'
import { NotificationRow } from '@/shell/notifications/NotificationRow'
import type { AppNotification } from '@/shell/notifications/notification'
import { notificationEmoji } from '@/shell/notifications/notificationEmoji'
import { useCompanyEvents } from '@/shell/notifications/useCompanyEvents'
import { useMissedNotices } from '@/shell/notifications/useMissedNotices'
import { type BellSettings, useNotifications } from '@/shell/notifications/useNotifications'
import { useNativePush } from '@/shell/push/useNativePush'
import { buttonClass } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

/**
 * Loaded on demand, and rendered only when `push.isNative` holds, so browsers without native push
 * needn't fetch it.
 */
const NativePushSwitch = onDemand(() =>
  import('@/shell/push/NativePushSwitch').then(file => file.NativePushSwitch),
)

/**
 * `listKey` is also read by `NotificationControls` for the count shown until this loads; change
 * both together. It differs from the WhatsApp bell's key, which keeps the two lists apart.
 */
const SETTINGS: BellSettings = {
  listKey: 'app_notificaciones',
  soundKey: 'app_sonido_notificaciones',
  sound: '/sounds/default.mp3',
}

/** The bell in the top bar: everything that concerns the user, from the company's channel and the phone's push. */
export function NotificationCenter(props: BellProps) {
  // A different user gets a fresh component, with its own list and open state.
  return <UserCenter key={props.user?.id} {...props} />
}

function UserCenter({ user, defaultOpen = false }: BellProps) {
  const notifications = useNotifications(SETTINGS, user)
  const { entries, unread, list, addNotification } = notifications
  const [open, setOpen] = useState(defaultOpen)
  const push = useNativePush()
  useCompanyEvents(user, addNotification)
  useMissedNotices(list)

  // Marks as read first, whether or not there is an address. The panel closes only when
  // `openTarget` reports success; with no address, or one it doesn't open, it stays as it was.
  const follow = ({ id, data }: AppNotification) => {
    list.markRead(id)
    if (data.url && openTarget(data.url)) setOpen(false)
  }
  // Without a known route the link to the history is left out.
  const history = routeIfKnown('notificaciones.index')
  return (
    <Bell
      label="Centro de notificaciones"
      icon={<BellIcon className="size-5" />}
      count={unread}
      open={open}
      onOpenChange={setOpen}
      notifications={notifications}
      extra={push.isNative && <NativePushSwitch push={push} />}
      footer={
        history && (
          <Link
            href={history}
            onClick={() => setOpen(false)}
            className={buttonClass({
              variant: 'ghost',
              size: 'small',
              className: 'text-primary-ink max-phone:h-11',
            })}
          >
            Ver historial
          </Link>
        )
      }
    >
      {entries.map(entry => (
        <NotificationRow
          key={entry.id}
          entry={entry}
          emoji={notificationEmoji(entry.tipo)}
          onOpen={() => follow(entry)}
          onRemove={() => list.remove(entry.id)}
        />
      ))}
    </Bell>
  )
}
