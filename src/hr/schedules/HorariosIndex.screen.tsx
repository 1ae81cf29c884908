/*
 * Lists the work schedules page by page, with a search, a filter by state, sorting and actions on
 * each row. The filters and the table share one list state, which turns to the server for the
 * rows. Deletion goes through its own hook, whose version of the page is the one drawn.
 * Duplicating and switching on or off are plain POST writes, and creating and editing happen on
 * pages of their own.
 */
import { Head } from '@inertiajs/react'
import { Clock, Copy, Plus, Power } from 'lucide-react'
import { useHelp } from '@/hr/attendance/HelpSheet'
import { dayNames, type WorkScheduleRecord } from '@/hr/model/schedules'
import { ScheduleKindBadge } from '@/hr/schedules/ScheduleKindBadge'
import { WorkingDaysDots } from '@/hr/schedules/WorkingDaysDots'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'

/**
 * The number of people comes with each row, beside the schedule itself, so the table has nothing
 * to count.
 */
type Row = WorkScheduleRecord & { colaboradores_count: number }
type HorariosIndexProps = { horarios: PaginatedData<Row>; filters: Filters }

/** In use, or kept for later. */
const ActiveBadge = ({ activo }: { activo: boolean }) =>
  activo ? <Badge tone="success">Activo</Badge> : <Badge look="border border-border">Inactivo</Badge>

/**
 * No cell needs anything from the component, so the columns stand outside it and remain the same
 * array from one render to the next.
 */
const COLUMNS: Column<Row>[] = [
  {
    key: 'nombre',
    header: 'Horario',
    sortable: true,
    phone: 'title',
    cell: ({ nombre, descripcion }) => <TwoLines first={nombre} second={descripcion} />,
  },
  {
    key: 'horas',
    header: 'Horas',
    width: '8rem',
    // A night schedule may end on a smaller hour than it starts, as in 22:00 - 06:00; the badge of
    // the next column explains such a row.
    cell: ({ hora_entrada, hora_salida }) => `${hora_entrada} - ${hora_salida}`,
  },
  {
    key: 'tipo',
    header: 'Tipo',
    width: '8rem',
    cell: ({ es_nocturno, es_rotativo }) => (
      <ScheduleKindBadge esNocturno={es_nocturno} esRotativo={es_rotativo} />
    ),
  },
  {
    key: 'dias',
    header: 'Días',
    width: '13rem',
    // The days make a round trip: dayNames turns them into text here, and WorkingDaysDots reads
    // that text back into days. The names written by one have to be those understood by the other.
    cell: ({ dias_laborales }) => <WorkingDaysDots diasLaborales={dayNames(dias_laborales)} />,
  },
  {
    key: 'colaboradores',
    header: 'Colaboradores',
    width: '8rem',
    cell: ({ colaboradores_count }) => colaboradores_count,
  },
  {
    key: 'activo',
    header: 'Estado',
    width: '7rem',
    phone: 'corner',
    cell: ({ activo }) => <ActiveBadge activo={activo} />,
  },
]

/**
 * Pairs of a heading and its text; `as const` keeps each one a pair instead of a loose array of
 * strings.
 */
const HELP = [
  ['¿Para qué sirve?', 'Cada ficha tiene un horario. Con él se cuentan atrasos, ausencias y horas extra.'],
  ['Colación', 'No se cuenta como trabajo: las horas de la semana son las del día sin ella.'],
  ['Nocturno', 'Si la salida es antes que la entrada, la jornada termina a la mañana siguiente.'],
  ['Desactivar', 'Un horario inactivo ya no se ofrece en las fichas y deja de anotar ausencias.'],
] as const

/**
 * The filter works with the texts '1' and '0', although a row holds `activo` as a boolean.
 */
const STATES = [
  { value: '1', label: 'Activos' },
  { value: '0', label: 'Inactivos' },
]

export default function HorariosIndex({ horarios, filters }: HorariosIndexProps) {
  // `only` repeats the names of this page's two props. Rename a prop and the name here has to
  // follow.
  const list = useServerList(route('rrhh.horarios.index'), filters, { only: ['horarios', 'filters'] })
  const help = useHelp('Horarios de trabajo', HELP)
  // The table and the pagination both read `shown`, which the hook hands back together with
  // `remove`, and not `horarios`, so the two stay in step with each other.
  const { list: shown, remove } = useDeletion(horarios, {
    address: id => route('rrhh.horarios.destroy', id),
    question: ({ nombre }: Row) => `¿Eliminar el horario ${nombre}?`,
  })
  // The action is also the last part of the route name, so a new one needs a route called the
  // same. Switching sends the state wanted, not a bare "flip": an active row sends `activo:
  // false`. Duplicating sends an empty body, as the id in the address says enough. Nothing here
  // waits for the outcome.
  const act = (row: Row, action: 'duplicar' | 'alternar') =>
    void write(
      'POST',
      route(`rrhh.horarios.${action}`, row.id),
      action === 'alternar' ? { activo: !row.activo } : {},
      { queuedAs: { title: `${row.nombre}: ${action}` } },
    )
  // The help comes in two pieces from one hook call: its action sits in the header and its sheet
  // at the end of the page, and both have to be rendered.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Horarios"
          subtitle="Jornadas de trabajo"
          icon={<Clock />}
          actions={[
            help.action,
            { label: 'Nuevo Horario', icon: <Plus />, href: route('rrhh.horarios.create') },
          ]}
        />
      }
    >
      <Head title="Horarios - RRHH" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar horario..." />
        <SelectFilter list={list} name="activo" all="Todos" options={STATES} />
      </ListFilters>
      <DataTable
        label="Horarios"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id }) => route('rrhh.horarios.edit', id)}
        actions={row => (
          <>
            <MenuItem icon={<Copy />} onClick={() => act(row, 'duplicar')}>
              Duplicar
            </MenuItem>
            <MenuItem icon={<Power />} onClick={() => act(row, 'alternar')}>
              {row.activo ? 'Desactivar' : 'Activar'}
            </MenuItem>
            <EditAndDelete editHref={route('rrhh.horarios.edit', row.id)} onDelete={() => remove(row)} />
          </>
        )}
        empty={
          <EmptyList
            icon={Clock}
            isFiltered={list.isFiltered}
            notFound="Ningún horario coincide"
            none="Todavía no hay horarios"
            purpose="Un horario dice a qué hora entra y sale cada persona: por él se sabe quién llega tarde."
          />
        }
      />
      <Pagination data={shown} />
      {help.sheet}
    </AppLayout>
  )
}
