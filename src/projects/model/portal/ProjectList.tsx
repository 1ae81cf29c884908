/*
 * Shows the projects of a portal's user as a page: a heading, four counters, a search with a state
 * filter, and one link per project. Projects, counters and current filters arrive as props.
 * `useServerList` receives the index route and those filters, and the object it returns serves
 * both the search field and the busy mark on the list. The component does no filtering or sorting
 * itself; it draws `proyectos` in the order given.
 */
import { Head, Link } from '@inertiajs/react'
import { Folder } from 'lucide-react'
import { counted } from '@/lib/format'
import {
  type PortalProject,
  PriorityChip,
  ProjectStateBadge,
  percentOf,
  projectStateOptions,
} from '@/projects/model/portal/portalProject'
import { PROJECT_COLOR } from '@/projects/model/projects'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { ListSearch } from '@/shell/portal/ListSearch'
import { EmptyState } from '@/ui/EmptyState'
import { MetricCard } from '@/ui/MetricCard'
import { ProgressBar } from '@/ui/ProgressBar'

/**
 * What is the same for every portal; the words and routes that differ are kept apart in
 * `PortalTexts`.
 */
export type ProjectListProps = {
  /**
   * Ids have to be unique, as they are the keys of the rows. An empty array brings up the empty
   * state, while counters and search stay in place, so the filters can still be changed.
   * `updated_at` and `fecha_fin_estimada` are printed as they come and must already be readable.
   */
  proyectos: PortalProject[]
  /**
   * Shown as received and not counted from `proyectos`, so the numbers need not match the rows on
   * the page.
   */
  stats: { total: number; en_progreso: number; completados: number; pausados: number }
  filters?: Filters
}

/**
 * `index` and `show` are route names that go through `route`, not addresses; `show` also has to
 * accept a project's id. The component collects all five of these in `texts`, so a new prop that
 * it doesn't pick out by name lands there too.
 */
type PortalTexts = { index: string; show: string; headTitle: string; subtitle: string; emptyText: string }

/**
 * The choice of all states is put before the shared options, so a state added to
 * `projectStateOptions` turns up here by itself.
 */
const FILTER = {
  name: 'estado',
  label: 'Estado',
  options: [{ value: '', label: 'Todos los estados' }, ...projectStateOptions],
}

/** The projects that a portal's user may follow; each portal brings its routes and words. */
export function ProjectList({ proyectos, stats, filters = {}, ...texts }: ProjectListProps & PortalTexts) {
  // `route` is not imported, so it has to exist as a global before this renders. A page without
  // filters still hands over an object, thanks to the default above.
  const list = useServerList(route(texts.index), filters, { wait: 300 })
  return (
    <>
      <Head title={texts.headTitle} />
      <header>
        <h1 className="font-semibold text-xl">Mis Proyectos</h1>
        <p className="text-muted-foreground">{texts.subtitle}</p>
      </header>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard title="Total" value={stats.total} />
        <MetricCard title="En Progreso" value={stats.en_progreso} tone="info" />
        <MetricCard title="Completados" value={stats.completados} tone="success" />
        <MetricCard title="Pausados" value={stats.pausados} tone="warning" />
      </div>
      <ListSearch list={list} placeholder="Buscar por nombre o código..." state={FILTER} />
      {proyectos.length === 0 && (
        <section className="card">
          <EmptyState icon={Folder} title="No hay proyectos disponibles" description={texts.emptyText} />
        </section>
      )}
      <ul className="flex flex-col gap-3" aria-busy={list.loading}>
        {proyectos.map(project => (
          <li key={project.id}>
            <Link
              href={route(texts.show, project.id)}
              className="card flex overflow-hidden border-l-6 max-phone:flex-col hover:bg-muted"
              style={{ borderLeftColor: project.color || PROJECT_COLOR }}
            >
              <span className="flex min-w-0 flex-1 flex-col gap-1 p-4">
                <span className="flex flex-wrap items-center gap-2">
                  <span className="font-mono text-muted-foreground text-xs">{project.codigo}</span>
                  <ProjectStateBadge state={project.estado} />
                  <PriorityChip priority={project.prioridad} />
                </span>
                <span className="truncate font-semibold text-base">{project.nombre}</span>
                <span className="flex flex-wrap gap-x-3 text-muted-foreground text-xs">
                  {project.responsable && <span>Responsable: {project.responsable}</span>}
                  {!!project.tareas_count && <span>{counted(project.tareas_count, 'tarea')}</span>}
                  <span>Act. {project.updated_at}</span>
                </span>
              </span>
              <span className="flex w-48 flex-col justify-center gap-1.5 p-4 text-xs max-phone:w-full max-phone:pt-0">
                <span className="flex justify-between">
                  <span className="text-muted-foreground">Avance</span>
                  <span className="font-semibold tabular-nums">{percentOf(project.porcentaje_avance)}</span>
                </span>
                <ProgressBar value={project.porcentaje_avance || 0} label="Avance" />
                {project.fecha_fin_estimada && (
                  <span className="text-muted-foreground">Entrega: {project.fecha_fin_estimada}</span>
                )}
              </span>
            </Link>
          </li>
        ))}
      </ul>
    </>
  )
}
