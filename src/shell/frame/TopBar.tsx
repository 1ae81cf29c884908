/*
 * Draws the sticky bar with the link home on the left and the controls on the right. One set of
 * markup serves both widths, with `max-phone:` and `phone:` classes making the differences. The
 * sync popover and the user menu are imported dynamically, while the notification controls come
 * with the bar.
 */
import { Link } from '@inertiajs/react'
import { APP_NAME } from '@/lib/brand'
import type { AuthUser } from '@/lib/page'
import { AccountButton } from '@/shell/frame/AccountButton'
import { NotificationControls } from '@/shell/notifications/NotificationControls'
import { ApplicationLogo } from '@/ui/ApplicationLogo'
import { onDemand } from '@/ui/onDemand'

const SyncStatusPopover = onDemand(() =>
  import('@/offline/connection/SyncStatusPopover').then(file => file.SyncStatusPopover),
)
/**
 * The second function draws the same `AccountButton` that `UserMenu` uses as its trigger, so the
 * bar can show it from `user` alone. Its props are spelled out in the type argument.
 */
const UserMenu = onDemand<{ user: AuthUser; defaultOpen?: boolean }>(
  () => import('@/shell/frame/UserMenu').then(file => file.UserMenu),
  ({ user }) => <AccountButton user={user} />,
)

/** Whose place this is, what waits, what is new: always in sight. */
export function TopBar({ user }: { user: AuthUser | null }) {
  // `user` may be null: the company name is then blank and the account menu is left out, as
  // `UserMenu` needs a user. On a phone the app's name is hidden from sight but still read aloud,
  // so the link keeps a name without a company.
  return (
    <header className="sticky top-(--banner) z-20 flex h-16 items-center gap-3 border-border border-b bg-navbar px-4 text-navbar-foreground max-phone:h-[calc(3.25rem+var(--inset-top))] max-phone:pt-(--inset-top) max-phone:gap-1 max-phone:pr-3">
      {/* The first heading of every page: a screen's title is one of the second level. */}
      <h1 className="min-w-0">
        <Link href={route('dashboard')} className="flex items-center gap-2.5 rounded-sm max-phone:gap-2">
          <ApplicationLogo className="size-7 shrink-0 text-primary max-phone:size-6" />
          <span className="font-semibold text-base max-phone:sr-only">{APP_NAME}</span>
          <span className="truncate max-phone:font-medium phone:opacity-75">
            {user?.empresa?.nombre_empresa}
          </span>
        </Link>
      </h1>
      <div className="on-navbar ml-auto flex shrink-0 items-center gap-1 phone:gap-2">
        <SyncStatusPopover />
        <NotificationControls />
        {user && <UserMenu user={user} />}
      </div>
    </header>
  )
}
