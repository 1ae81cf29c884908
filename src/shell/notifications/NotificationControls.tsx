import clsx from 'clsx'
import { Bell, MessageCircleMore } from 'lucide-react'
import type { AuthUser } from '@/lib/page'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { BellButton } from '@/shell/notifications/BellButton'
import { NotificationList } from '@/shell/notifications/NotificationList'
import { onDemand } from '@/ui/onDemand'

export type BellProps = { user: AuthUser | null; defaultOpen?: boolean }

// They begin to ring once the page stands. Until then each shows what it had counted.
const NotificationBell = onDemand<BellProps>(
  () => import('@/shell/notifications/NotificationBell').then(file => file.NotificationBell),
  ({ user }) => {
    const count = unread('whatsapp_notificaciones', user?.id)
    const icon = <MessageCircleMore className={clsx('size-5', count > 0 && 'text-success')} aria-hidden />
    return <BellButton label="Notificaciones" icon={icon} count={count > 9 ? '9+' : count} />
  },
)
const NotificationCenter = onDemand<BellProps>(
  () => import('@/shell/notifications/NotificationCenter').then(file => file.NotificationCenter),
  ({ user }) => (
    <BellButton
      label="Centro de notificaciones"
      icon={<Bell className="size-5" />}
      count={unread('app_notificaciones', user?.id)}
    />
  ),
)

const unread = (key: string, user: number | undefined) =>
  new NotificationList(key, user ?? null).read().filter(({ leida }) => !leida).length

/** The bells of the top bar. They listen as long as they stand there, so they belong on every screen. */
export function NotificationControls() {
  const user = useUser()
  return (
    <>
      {can(user, 'ver chat whatsapp oficial') && <NotificationBell user={user} />}
      <NotificationCenter user={user} />
    </>
  )
}
