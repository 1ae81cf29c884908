/*
 * Draws the fixed bar with home, up to three shortcuts and the button that edits them. The stored
 * favorites and the modules in the navigation go through shortcutsFor, and the result feeds both
 * the buttons and the sheet. Saving in the sheet writes the stored value, from which the shortcuts
 * are worked out again. A module shortcut reports to the parent, while an entry navigates by
 * itself.
 */
import { router, usePage } from '@inertiajs/react'
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import { useLocalStorage } from '@/shell/useLocalStorage'
import { onDemand } from '@/ui/onDemand'
import { isMenuGroup, moduleBadgeTotal, type Navigation } from '../menu'
import { MODULE_STYLES } from '../moduleStyles'
import { BottomBarButton } from './BottomBarButton'
import { FAVORITES_KEY, favoriteFace, type MobileFavorite, shortcutsFor } from './favorites'

/**
 * The import runs inside a function, so the sheet's code can be fetched apart from the bar.
 */
const FavoritesSheet = onDemand(() => import('./FavoritesSheet').then(file => file.FavoritesSheet))

type MobileBottomBarProps = {
  navigation: Navigation
  currentModule: string
  onSelectModule: (module: string) => void
}

/** The phone's way through the menu: home and the user's own shortcuts. */
export function MobileBottomBar({ navigation, currentModule, onSelectModule }: MobileBottomBarProps) {
  const path = pathOf(usePage().url)
  // Undefined until the first press on the edit button, and so long the sheet isn't rendered at
  // all. After that it is true or false, and the sheet stays mounted with open telling it which.
  const [editing, setEditing] = useState<boolean>()
  const [stored, setStored] = useLocalStorage<MobileFavorite[]>(FAVORITES_KEY, [])
  const modules = navigation.filter(isMenuGroup)
  // Favorites out of reach are skipped here but remain stored. The sheet starts from these
  // shortcuts, so saving stores a choice without the skipped ones.
  const shortcuts = shortcutsFor(stored, modules)

  return (
    <nav
      aria-label="Accesos rápidos"
      className="fixed inset-x-0 bottom-0 z-30 border-border border-t bg-sidebar pb-[env(safe-area-inset-bottom)] text-sidebar-foreground"
    >
      <div className="flex h-17">
        <BottomBarButton
          label={MODULE_STYLES.dashboard.shortLabel}
          emoji={MODULE_STYLES.dashboard.emoji}
          isActive={!currentModule || currentModule === 'dashboard' || path === '/dashboard'}
          onClick={goHome}
        />
        {shortcuts.map(({ favorite, module }) => {
          // An entry is current on its own page and on those below it, by path; a module is
          // current when it is the selected one. Just the module shortcut carries a count, the
          // total of its badges.
          const face = favoriteFace(favorite, module)
          return favorite.type === 'item' ? (
            <BottomBarButton
              key={favorite.moduleId}
              {...face}
              isActive={path.startsWith(pathOf(favorite.href))}
              onClick={() => router.visit(favorite.href)}
            />
          ) : (
            <BottomBarButton
              key={favorite.moduleId}
              {...face}
              badge={moduleBadgeTotal(module)}
              isActive={favorite.moduleId === currentModule}
              onClick={() => onSelectModule(favorite.moduleId)}
            />
          )
        })}
        {modules.length > 0 && (
          <button
            type="button"
            aria-label="Editar favoritos"
            onClick={() => setEditing(true)}
            className="-outline-offset-2 flex w-11 shrink-0 items-center justify-center"
          >
            <span className="flex size-7 items-center justify-center rounded-full border border-border">
              <Pencil className="size-3.5" />
            </span>
          </button>
        )}
      </div>
      {editing !== undefined && (
        <FavoritesSheet
          open={editing}
          onClose={() => setEditing(false)}
          availableModules={modules}
          favorites={shortcuts.map(({ favorite }) => favorite)}
          onSave={setStored}
        />
      )}
    </nav>
  )
}

/**
 * Brings relative page addresses and absolute hrefs to the same form, so they can be compared. The
 * origin serves as base for the relative ones, and query and hash fall away:
 * "/gastos/7?vista=detalle" gives "/gastos/7".
 */
const pathOf = (address: string) => new URL(address, location.origin).pathname

/**
 * Goes home by an Inertia visit when the route is known, and otherwise by a full page load of the
 * fixed path.
 */
function goHome(): void {
  const home = routeIfKnown('dashboard')
  if (home) router.visit(home)
  else location.assign('/dashboard')
}
