/*
 * Shows one project to a portal reader: header, progress, long texts, task counts, team, task list
 * and recent activity. Everything comes in as props, already loaded, and the page holds no state
 * of its own. Codes for states and priorities go to the components of portalProject, which turn
 * them into labels and colours, and Count lays out each line of the task figures. The progress and
 * count cards are always drawn, while the texts, team, tasks and activity disappear when there is
 * nothing in them.
 */
import { Head } from '@inertiajs/react'
import { ArrowLeft } from 'lucide-react'
import {
  type PortalProject,
  PriorityText,
  ProjectStateBadge,
  percentOf,
  TaskStateChip,
} from '@/projects/model/portal/portalProject'
import { PROJECT_COLOR } from '@/projects/model/projects'
import { useWayBack } from '@/shell/lists/listAsLeft'
import { TextCard } from '@/shell/portal/TextCard'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ProgressBar } from '@/ui/ProgressBar'

export type ProjectPageProps = {
  proyecto: PortalProject
  /**
   * Drawn in the order given, with `id` as the key, so two rows must not share one.
   */
  tareas: {
    id: number
    titulo: string
    estado: string
    /**
     * Printed as it comes after "Vence:", so it has to be readable text already. Null or an empty
     * string leaves the whole span out.
     */
    fecha_vencimiento?: string | null
    /**
     * Null or missing gives an empty bar and "0%": the bar falls back through `|| 0`, the text
     * through `percentOf`.
     */
    porcentaje_avance?: number | null
  }[]
  /**
   * Counted before it gets here, not from `tareas`. The three states need not add up to `total`,
   * as tasks can also be `en_revision` or `cancelada`, which have no line in the card.
   */
  tareasStats: { total: number; pendiente: number; en_progreso: number; completada: number }
  /**
   * There is no id, so the list is keyed by place. The circle takes the first letter of the
   * trimmed name: " ana" gives "A", while null or only blanks give "?".
   */
  equipo: { nombre?: string | null; rol?: string | null }[]
  actividades: { descripcion: string; created_at: string }[]
}

/**
 * `index` is the name of a route, not an address: `route(index)` makes the address that `wayBack`
 * starts from. The caller thereby decides which list "Volver" belongs to.
 */
export function ProjectPage({ index, ...props }: ProjectPageProps & { index: string }) {
  const wayBack = useWayBack()
  const { proyecto: project, tareas, tareasStats, equipo, actividades } = props
  // Pairs of label and value; `as const` keeps them tuples, so the label is typed as text when the
  // pair is taken apart. Labels also serve as React keys and must differ. A pair without a value
  // is skipped: a project that isn't delivered yet shows no "Entrega real" instead of an empty
  // one.
  const facts = [
    ['Inicio', project.fecha_inicio],
    ['Entrega estimada', project.fecha_fin_estimada],
    ['Entrega real', project.fecha_fin_real],
    ['Responsable', project.responsable],
  ] as const
  // Gives the first text that isn't empty, or something falsy that React draws as nothing. Without
  // this check a project with no texts would still get the wrapper, an empty block two columns
  // wide on large screens.
  const hasTexts = project.descripcion || project.objetivos || project.alcance
  // The coloured strip uses `||` and not `??`, so an empty colour falls back to PROJECT_COLOR just
  // as null does. It is hidden from screen readers because it carries no text.
  return (
    <>
      <Head title={`${project.codigo} - ${project.nombre}`} />
      <ButtonLink variant="ghost" size="small" className="self-start" href={wayBack(route(index))}>
        <ArrowLeft aria-hidden />
        Volver
      </ButtonLink>
      <header className="flex items-stretch justify-between gap-4">
        <div className="min-w-0">
          <p className="flex flex-wrap items-center gap-2">
            <span className="font-mono text-muted-foreground">{project.codigo}</span>
            <ProjectStateBadge state={project.estado} />
            <PriorityText priority={project.prioridad} />
          </p>
          <h1 className="wrap-anywhere mt-1 font-semibold text-xl">{project.nombre}</h1>
        </div>
        <span
          aria-hidden
          className="w-1.5 shrink-0 rounded-full"
          style={{ backgroundColor: project.color || PROJECT_COLOR }}
        />
      </header>
      <Card title="Avance del proyecto" action={percentOf(project.porcentaje_avance)}>
        <ProgressBar value={project.porcentaje_avance || 0} label="Avance del proyecto" />
        <p className="mt-3 flex flex-wrap gap-x-4 gap-y-1 text-muted-foreground">
          {facts.map(
            ([label, value]) =>
              value && (
                <span key={label}>
                  {label}: {value}
                </span>
              ),
          )}
        </p>
      </Card>
      <div className="grid items-start gap-4 lg:grid-cols-3">
        {hasTexts && (
          <div className="flex min-w-0 flex-col gap-4 lg:col-span-2">
            <TextCard title="Descripción" text={project.descripcion} />
            <TextCard title="Objetivos" text={project.objetivos} />
            <TextCard title="Alcance" text={project.alcance} />
          </div>
        )}
        <div className="flex flex-col gap-4">
          <Card title="Tareas">
            <dl className="flex flex-col gap-2">
              <Count label="Total" value={tareasStats.total} />
              <Count label="Pendientes" value={tareasStats.pendiente} className="text-muted-foreground" />
              <Count label="En Progreso" value={tareasStats.en_progreso} className="text-info-ink" />
              <Count label="Completadas" value={tareasStats.completada} className="text-success-ink" />
            </dl>
          </Card>
          {equipo.length > 0 && (
            <Card title="Equipo">
              <ul className="flex flex-col gap-3">
                {equipo.map(({ nombre, rol }, place) => (
                  <li key={place} className="flex items-center gap-3">
                    <span
                      aria-hidden
                      className="flex size-8 shrink-0 items-center justify-center rounded-full bg-primary-soft font-semibold text-primary-ink"
                    >
                      {nombre?.trim().charAt(0).toUpperCase() || '?'}
                    </span>
                    <span className="min-w-0">
                      <span className="block truncate">{nombre}</span>
                      {rol && <span className="block text-muted-foreground text-xs capitalize">{rol}</span>}
                    </span>
                  </li>
                ))}
              </ul>
            </Card>
          )}
        </div>
      </div>
      {tareas.length > 0 && (
        <Card title="Detalle de Tareas">
          <ul className="-my-2 divide-y divide-border">
            {tareas.map(task => (
              <li key={task.id} className="flex items-center gap-4 py-2.5">
                <div className="min-w-0 flex-1">
                  <p className="truncate">{task.titulo}</p>
                  <p className="mt-1 flex flex-wrap items-center gap-2 text-muted-foreground text-xs">
                    <TaskStateChip state={task.estado} />
                    {task.fecha_vencimiento && <span>Vence: {task.fecha_vencimiento}</span>}
                  </p>
                </div>
                <div className="flex w-28 items-center gap-2 text-xs tabular-nums">
                  <ProgressBar value={task.porcentaje_avance || 0} label={task.titulo} />
                  <span className="w-9 text-right">{percentOf(task.porcentaje_avance)}</span>
                </div>
              </li>
            ))}
          </ul>
        </Card>
      )}
      {actividades.length > 0 && (
        <Card title="Actividad Reciente">
          <ul className="flex flex-col gap-3">
            {actividades.map(({ descripcion, created_at }, place) => (
              <li key={place} className="flex gap-3">
                <span aria-hidden className="mt-1.5 size-2 shrink-0 rounded-full bg-primary" />
                <div className="min-w-0">
                  <p className="wrap-anywhere">{descripcion}</p>
                  <p className="text-muted-foreground text-xs">{created_at}</p>
                </div>
              </li>
            ))}
          </ul>
        </Card>
      )}
      <p className="text-center text-muted-foreground text-xs">Última actualización: {project.updated_at}</p>
    </>
  )
}

type CountProps = { label: string; value: number; className?: string }

/**
 * Yields a `dt` and a `dd` inside a `div`, a grouping that HTML allows only within a `dl`, so use
 * it there. The empty default for `className` keeps the word "undefined" out of the class
 * attribute.
 */
const Count = ({ label, value, className = '' }: CountProps) => (
  <div className={`flex justify-between ${className}`}>
    <dt>{label}</dt>
    <dd className="font-semibold tabular-nums">{value}</dd>
  </div>
)
