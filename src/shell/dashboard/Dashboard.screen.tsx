import { Head, Link, usePage } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { buildNavigation } from '@/shell/navigation/buildNavigation'
import { isMenuGroup, moduleItems } from '@/shell/navigation/menu'
import { useMenuDetails } from '@/shell/navigation/useMenuDetails'
import { PageHeader } from '@/shell/PageHeader'
import { EmptyState } from '@/ui/EmptyState'

/** Home: every module that the user may enter, its screens one press away. */
export default function Dashboard() {
  const { auth, permissionRouteMap } = usePage<SharedPageProps>().props
  const details = useMenuDetails()
  const modules = buildNavigation(permissionRouteMap, auth, {}, details).filter(isMenuGroup)
  const user = auth?.user
  return (
    <AppLayout header={<PageHeader title={`Hola, ${user?.nombre ?? user?.name ?? ''}`} />}>
      <Head title="Inicio" />
      {modules.length === 0 && (
        <EmptyState
          title="Todavía no tienes módulos asignados"
          description="Pide a tu administrador los permisos que necesitas."
        />
      )}
      <div className="grid items-start gap-4 phone:grid-cols-2 xl:grid-cols-3 2xl:grid-cols-4">
        {modules.map(module => (
          <section key={module.id} className="card p-4" aria-label={module.name}>
            <h3 className="flex items-center gap-2 font-semibold">
              <module.icon className="size-4 text-muted-foreground" aria-hidden />
              {module.name}
            </h3>
            <p className="mb-2 text-muted-foreground text-xs">{module.subtitle}</p>
            {moduleItems(module).map(item => (
              <Link
                key={item.href}
                href={item.href}
                className="-mx-2 flex h-control items-center gap-2 rounded-sm px-2 text-primary-ink hover:bg-muted"
              >
                {details ? (
                  item.name
                ) : (
                  <span className="h-3 w-2/3 animate-pulse rounded-sm bg-muted">
                    <span className="sr-only">Cargando</span>
                  </span>
                )}
              </Link>
            ))}
          </section>
        ))}
      </div>
    </AppLayout>
  )
}
