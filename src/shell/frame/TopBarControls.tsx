import type { AuthUser } from '@/lib/page'
import { SyncStatusPopover } from '@/offline/connection/SyncStatusPopover'
import { UserMenu } from '@/shell/frame/UserMenu'
import { NotificationControls } from '@/shell/notifications/NotificationControls'

/** What stands at the end of the top bar on every screen. */
export function TopBarControls({ user }: { user: AuthUser | null }) {
  return (
    <>
      <SyncStatusPopover />
      <NotificationControls />
      <UserMenu user={user} />
    </>
  )
}
