/*
 * Builds the account menu behind the `AccountButton`: who is signed in, links to account pages,
 * the theme, installation, a bug report and signing out. Entries that depend on the device or the
 * server are left out when they don't apply. The bug report is a dialog beside the menu, steered
 * by one piece of state here.
 */
import { Link, router } from '@inertiajs/react'
import { Bug, LogOut, MonitorDown, Moon, ShieldCheck, Sun, UserRound } from 'lucide-react'
import { type ReactNode, use, useState } from 'react'
import type { AuthUser } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { usePwaInstall } from '@/offline/install/usePwaInstall'
import { AccountButton } from '@/shell/frame/AccountButton'
import { ThemeContext } from '@/shell/theme/ThemeContext'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'
import { onDemand } from '@/ui/onDemand'

/**
 * Fetched by a dynamic import, so the dialog's code stays out of this module's own.
 */
const BugReportModal = onDemand(() =>
  import('@/shell/bugReport/BugReportModal').then(file => file.BugReportModal),
)

type UserMenuProps = { user: AuthUser; defaultOpen?: boolean }

/** What somebody can do with their account and this device. It also makes the client work without a connection. */
export function UserMenu({ user, defaultOpen }: UserMenuProps) {
  const { theme, toggleTheme } = use(ThemeContext)
  // The dialog stands outside `Menu`, so it doesn't hang on the menu's content staying mounted. It
  // is mounted only while this is true, so each report starts with fresh state.
  const [reporting, setReporting] = useState(false)
  const { canShowInstall, promptInstall } = usePwaInstall()
  // Falls back only on null or undefined: an empty `full_name` would show as an empty line.
  const name = user.full_name ?? user.name
  return (
    <>
      <Menu defaultOpen={defaultOpen} trigger={<AccountButton user={user} />}>
        <div className="px-2 py-1.5">
          <p className="font-medium">{name}</p>
          <p className="text-muted-foreground text-xs">{user.email}</p>
        </div>
        <MenuSeparator />
        <MenuLink to="profile.edit" icon={<UserRound />}>
          Mi perfil
        </MenuLink>
        <MenuLink to="two-factor.index" icon={<ShieldCheck />}>
          Seguridad
        </MenuLink>
        <MenuItem icon={theme === 'dark' ? <Sun /> : <Moon />} onClick={toggleTheme}>
          {theme === 'dark' ? 'Tema claro' : 'Tema oscuro'}
        </MenuItem>
        {canShowInstall && (
          <MenuItem icon={<MonitorDown />} onClick={promptInstall}>
            Instalar aplicación
          </MenuItem>
        )}
        <MenuItem icon={<Bug />} onClick={() => setReporting(true)}>
          Reportar un Bug
        </MenuItem>
        <MenuSeparator />
        <MenuItem icon={<LogOut />} onClick={() => router.post(route('logout'))}>
          Cerrar sesión
        </MenuItem>
      </Menu>
      {reporting && <BugReportModal isOpen onClose={() => setReporting(false)} />}
    </>
  )
}

/** Left out where this server has no such page. */
function MenuLink({ to, icon, children }: { to: string; icon: ReactNode; children: ReactNode }) {
  // `to` is a route's name, not an address. A falsy result drops the whole entry, so the menu
  // never holds a link that leads nowhere.
  const href = routeIfKnown(to)
  if (!href) return null
  return (
    <MenuItem icon={icon} render={<Link href={href} />}>
      {children}
    </MenuItem>
  )
}
