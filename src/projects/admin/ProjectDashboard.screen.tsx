/*
 * Draws the project dashboard from figures that arrive already counted: four metrics, a ring by
 * state, bars by person in charge, finished tasks per month and the overdue projects. The code
 * only reshapes these rows into what the charts take. The three filters work on one list object
 * from useServerList, made from the dashboard's own route and the filters prop. State names and
 * colours come from a single table, shared by the filter, the ring and the overdue list.
 */
import { Head, Link } from '@inertiajs/react'
import { ChartPie, CircleCheck, FolderKanban, Gauge, TriangleAlert } from 'lucide-react'
import { formatDay } from '@/lib/format'
import { projectStates } from '@/projects/model/projects'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * Keyed by the estado value of the rows. The entries also become the options of the state filter,
 * in the order written here, so adding a state adds a choice there too.
 */
const STATES: Record<string, { label: string; color: string }> = {
  planificacion: { label: 'Planificacion', color: '#3B82F6' },
  en_progreso: { label: 'En Progreso', color: '#F59E0B' },
  completado: { label: 'Completado', color: '#10B981' },
  cancelado: { label: 'Cancelado', color: '#EF4444' },
  pausado: { label: 'Pausado', color: '#6B7280' },
}
/**
 * A state missing from the table takes its label from projectStates and one fixed colour, so two
 * such states would look alike in the ring. 'pausado' is in the table and gives 'Pausado' with its
 * grey.
 */
const stateOf = (estado: string) => STATES[estado] ?? { label: projectStates.label(estado), color: '#8B5CF6' }

type ProjectDashboardProps = {
  /**
   * The page adds the percent sign to avance, so 45 shows as 45%; the other three are shown as
   * they come.
   */
  cifras: { activos: number; vencidos: number; completados: number; avance: number }
  porEstado: { estado: string; cantidad: number }[]
  porResponsable: { nombre: string; cantidad: number }[]
  /**
   * Plotted in the order received, one point per row; a month without a row isn't filled in here.
   */
  tareasPorMes: { mes: string; cantidad: number }[]
  /**
   * Goes into the title and label of the tasks chart; the years to choose from come in anios.
   */
  anio: string
  /**
   * An empty array leaves the whole card out.
   */
  atrasados: {
    id: number
    nombre: string
    codigo: string
    estado: string
    fecha_fin_estimada?: string
    /** Its figures are told here, and its page is closed to this person. */
    cerrado?: boolean
  }[]
  responsables: { id: number; nombre: string }[]
  anios: string[]
  filters: Filters
}

export default function ProjectDashboard(props: ProjectDashboardProps) {
  const { cifras, porEstado, porResponsable, tareasPorMes, atrasados, responsables, anios, filters } = props
  const list = useServerList(route('proyectos.dashboard'), filters)
  // The bars and areas pair by position: categories and values are mapped from the same array, so
  // row n gives both label n and figure n. Sorting or filtering just one of them would put figures
  // under the wrong names. A ring slice carries its own label instead: a row with 'completado' and
  // 4 becomes the label 'Completado', its green and the value 4.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Dashboard de Proyectos"
          subtitle="Cómo van todos"
          icon={<ChartPie />}
          actions={[
            {
              label: 'Proyectos',
              icon: <FolderKanban />,
              href: route('proyectos.index'),
              variant: 'outline',
            },
          ]}
        />
      }
    >
      <Head title="Dashboard de Proyectos" />
      <ListFilters list={list}>
        <SelectFilter
          list={list}
          name="estado"
          all="Todos los estados"
          options={Object.entries(STATES).map(([value, { label }]) => ({ value, label }))}
        />
        <SelectFilter
          list={list}
          name="responsable_id"
          all="Todos los responsables"
          options={responsables.map(({ id, nombre }) => ({ value: id, label: nombre }))}
        />
        <SelectFilter
          list={list}
          name="anio"
          all="Todos los años"
          options={anios.map(value => ({ value, label: value }))}
        />
      </ListFilters>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard title="Activos" value={cifras.activos} icon={<FolderKanban />} tone="info" />
        <MetricCard title="Vencidos" value={cifras.vencidos} icon={<TriangleAlert />} tone="error" />
        <MetricCard title="Completados" value={cifras.completados} icon={<CircleCheck />} tone="success" />
        <MetricCard title="Avance medio" value={`${cifras.avance}%`} icon={<Gauge />} tone="primary" />
      </div>
      <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
        <Card title="Proyectos por estado">
          <RingChart
            label="Proyectos por estado"
            empty="No hay proyectos con estos filtros."
            labelled
            legend="figures"
            slices={porEstado.map(({ estado, cantidad }) => ({ ...stateOf(estado), value: cantidad }))}
          />
        </Card>
        <Card title="Proyectos por responsable">
          <SeriesChart
            kind="bars"
            lying
            label="Proyectos por responsable"
            empty="No hay proyectos con estos filtros."
            categories={porResponsable.map(({ nombre }) => nombre)}
            series={[{ label: 'Proyectos', values: porResponsable.map(({ cantidad }) => cantidad) }]}
          />
        </Card>
      </div>
      <Card title={`Tareas completadas en ${props.anio}`}>
        <SeriesChart
          kind="areas"
          label={`Tareas completadas en ${props.anio}`}
          empty="Ninguna tarea se completó en este año."
          categories={tareasPorMes.map(({ mes }) => mes)}
          series={[
            { label: 'Tareas', tone: 'success', values: tareasPorMes.map(({ cantidad }) => cantidad) },
          ]}
        />
      </Card>
      {atrasados.length > 0 && (
        <Card title="Vencidos">
          <ul className="flex flex-col divide-y divide-border">
            {atrasados.map(({ id, nombre, codigo, estado, fecha_fin_estimada, cerrado }) => (
              <li key={id} className="flex flex-wrap items-center gap-3 py-2">
                <span className="min-w-0 flex-[1_1_12rem] truncate font-medium">
                  {cerrado ? (
                    `${codigo} · ${nombre}`
                  ) : (
                    <Link href={route('proyectos.show', id)} className="hover:underline">
                      {codigo} · {nombre}
                    </Link>
                  )}
                </span>
                <span className="flex items-center gap-1.5">
                  <span className="size-2 rounded-full" style={{ background: stateOf(estado).color }} />
                  {stateOf(estado).label}
                </span>
                <span className="text-error-ink">{formatDay(fecha_fin_estimada)}</span>
              </li>
            ))}
          </ul>
        </Card>
      )}
    </AppLayout>
  )
}
