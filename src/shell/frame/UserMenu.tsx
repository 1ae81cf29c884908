import { Link, router } from '@inertiajs/react'
import { LogOut, Moon, Sun, UserRound } from 'lucide-react'
import { use } from 'react'
import type { AuthUser } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { ThemeContext } from '@/shell/theme/ThemeContext'
import { Avatar } from '@/ui/Avatar'
import { Menu, MenuItem, MenuSeparator } from '@/ui/Menu'

export function UserMenu({ user }: { user: AuthUser | null }) {
  const { theme, toggleTheme } = use(ThemeContext)
  if (!user) return null
  const profile = routeIfKnown('profile.edit')
  return (
    <Menu
      trigger={
        <button type="button" aria-label={`Cuenta de ${user.name}`} className="rounded-full">
          <Avatar name={user.full_name ?? user.name} src={user.foto_perfil_url} />
        </button>
      }
    >
      <div className="px-2 py-1.5">
        <p className="font-medium">{user.full_name ?? user.name}</p>
        <p className="text-muted-foreground text-xs">{user.email}</p>
      </div>
      <MenuSeparator />
      {profile && (
        <MenuItem icon={<UserRound />} render={<Link href={profile} />}>
          Mi perfil
        </MenuItem>
      )}
      <MenuItem icon={theme === 'dark' ? <Sun /> : <Moon />} onClick={toggleTheme}>
        {theme === 'dark' ? 'Tema claro' : 'Tema oscuro'}
      </MenuItem>
      <MenuItem icon={<LogOut />} onClick={() => router.post(route('logout'))}>
        Cerrar sesión
      </MenuItem>
    </Menu>
  )
}
