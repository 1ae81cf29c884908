import { usePage } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import { can } from '@/lib/user'
import { NotificationBell } from '@/shell/notifications/NotificationBell'
import { NotificationCenter } from '@/shell/notifications/NotificationCenter'

/** The bells of the top bar. They listen as long as they stand there, so they belong on every screen. */
export function NotificationControls() {
  const { auth } = usePage<SharedPageProps>().props
  return (
    <>
      {auth && can(auth.user, 'ver chat whatsapp oficial') && <NotificationBell auth={auth} />}
      <NotificationCenter />
    </>
  )
}
