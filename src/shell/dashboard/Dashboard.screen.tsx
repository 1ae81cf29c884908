/*
 * Builds the home page from a single navigation, made of the permissions and user in the page's
 * props and the chat badges. `ownPages` draws the groups of the first section from it, and the
 * menu groups other than the person's own panel fill the second. Both sections are grids of
 * `PagesCard`, each with its own limit of lines. A section without groups is left out; if both are
 * empty, a hint to ask the administrator takes their place.
 */
import { Head, usePage } from '@inertiajs/react'
import clsx from 'clsx'
import type { SharedPageProps } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { isMenuGroup, moduleItems } from '@/shell/navigation/menu'
import { MODULE_STYLES } from '@/shell/navigation/moduleStyles'
import { useMenuDetails } from '@/shell/navigation/useMenuDetails'
import { useNavigation } from '@/shell/navigation/useNavigation'
import { useChatBadges } from '@/shell/notifications/useChatBadges'
import { PageHeader } from '@/shell/PageHeader'
import { EmptyState } from '@/ui/EmptyState'
import { ownPages } from './ownPages'
import { PagesCard } from './PagesCard'

/** Home: what is this person's own, then every module that they may enter, in the order of the rail. */
export default function Dashboard() {
  const { auth, permissionRouteMap } = usePage<SharedPageProps>().props
  const navigation = useNavigation(permissionRouteMap, auth, useChatBadges())
  // False until the menu's details are there; the cards then show a placeholder for each page's
  // name.
  const hasNames = useMenuDetails() !== undefined
  const own = ownPages(navigation)
  // `ownPages` already spreads this panel over the first section, so its pages would otherwise
  // appear twice.
  const modules = navigation.filter(isMenuGroup).filter(({ id }) => id !== 'mipanel')
  // May be missing: the greeting then has no name after its comma.
  const user = auth?.user
  return (
    <AppLayout header={<PageHeader title={`Hola, ${user?.nombre ?? user?.name ?? ''}`} />}>
      <Head title="Inicio" />
      {own.length + modules.length === 0 && (
        <EmptyState
          title="Todavía no tienes módulos asignados"
          description="Pide a tu administrador los permisos que necesitas."
        />
      )}
      {own.length > 0 && (
        <section aria-labelledby="mi-panel">
          <h3 id="mi-panel" className={HEADING}>
            Mi Panel
          </h3>
          <div className={clsx(COLUMNS, 'font-medium lg:grid-cols-4')}>
            {own.map(({ name, icon: Icon, items }) => (
              <PagesCard
                key={name}
                name={name}
                icon={<Icon className="text-primary-ink" />}
                items={items}
                hasNames={hasNames}
                lines={OWN_LINES}
              />
            ))}
          </div>
        </section>
      )}
      {modules.length > 0 && (
        <section aria-labelledby="modulos" className="mt-2">
          <h3 id="modulos" className={HEADING}>
            Módulos
          </h3>
          <div className={clsx(COLUMNS, 'lg:grid-cols-3 xl:grid-cols-4')}>
            {modules.map(module => (
              <PagesCard
                key={module.id}
                name={module.name}
                icon={<module.icon className={MODULE_STYLES[module.id].color} />}
                items={moduleItems(module)}
                hasNames={hasNames}
                lines={MODULE_LINES}
              />
            ))}
          </div>
        </section>
      )}
    </AppLayout>
  )
}

/**
 * These constants can stand below the component because it reads them when it renders, after the
 * whole module has run.
 */
const HEADING = 'mb-2 font-semibold text-base'
/** One surface: in boxes of their own, short groups would leave holes beside long ones. */
const COLUMNS = 'card grid phone:grid-cols-2 phone:gap-y-2 phone:py-1'

/** Groups of a row are as high as each other: none grows beyond these by itself. */
const OWN_LINES = 7
/**
 * A module of five pages shows them all; one of six shows four and a button for the other two,
 * which again makes five lines.
 */
const MODULE_LINES = 5
