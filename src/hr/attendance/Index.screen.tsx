/*
 * Lists everyone's attendance days for human resources, page by page, and lets them be approved,
 * justified or rejected from each row's menu. Filters, search and sorting go through one list
 * helper to the server, which answers with new rows. The decisions come from a shared hook that
 * also supplies the dialog rendered at the bottom. A count of days with undecided marks is kept
 * apart from the rows and leads to a filtered view of them.
 */
import { Head, Link } from '@inertiajs/react'
import { CalendarCheck, Check, Download, MessageSquareText, X } from 'lucide-react'
import { AttendanceStateBadge } from '@/hr/attendance/AttendanceStateBadge'
import { useDayDecision } from '@/hr/attendance/useDayDecision'
import {
  APPROVAL_STATES,
  ATTENDANCE_STATES,
  type AttendanceDayRecord,
  formatMarkTime,
  TO_DECIDE,
} from '@/hr/model/attendance'
import { counted, formatDay } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { Alert } from '@/ui/Alert'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'

/**
 * What the list adds to a day: whose it is, and the tallies that become the small second line
 * under the name.
 */
type Row = AttendanceDayRecord & {
  colaborador: string
  marcas_tarde: number
  sin_ubicacion: number
  /** Came, and never said when they left. */
  sin_salida: boolean
  /**
   * Counts the marks of this one day, unlike the page's prop of the same name, which counts days.
   */
  por_decidir: number
  /**
   * The viewer's own day. Its menu holds a single disabled line in place of the three decisions.
   */
  es_propia: boolean
}
type AttendanceIndexProps = {
  asistencias: PaginatedData<Row>
  /**
   * As applied by the server. The export link sends the same ones, so the download is asked for
   * with the filters of the list on screen.
   */
  filters: Filters
  /** So many days, of any month, have marks that wait for a decision. */
  por_decidir?: number
  puedeExportar?: boolean
}

/**
 * Joins whatever applies, most urgent first, and drops the rest. A day without an exit and with
 * one mark lacking a place gives "Sin salida · Sin ubicación"; a day with nothing to remark gives
 * an empty string.
 */
const remarks = ({ marcas_tarde, sin_ubicacion, sin_salida, por_decidir }: Row) =>
  [
    por_decidir > 0 && `${counted(por_decidir, 'marca')} por decidir`,
    sin_salida && 'Sin salida',
    marcas_tarde > 0 && 'Llegó después',
    sin_ubicacion > 0 && 'Sin ubicación',
  ]
    .filter(Boolean)
    .join(' · ')

/**
 * TO_DECIDE is a filter value added to the real approval states, so it belongs in this select and
 * not among the states a day can have.
 */
const APPROVALS = [...APPROVAL_STATES, { value: TO_DECIDE, label: 'Con marcas por decidir' }]

/**
 * Kept outside the component because no cell needs its state, so the same array serves every
 * render. The keys of the sortable columns are the names used for sorting.
 */
const COLUMNS: Column<Row>[] = [
  {
    key: 'colaborador',
    header: 'Colaborador',
    sortable: true,
    phone: 'title',
    cell: row => <TwoLines first={row.colaborador} second={remarks(row)} />,
  },
  {
    key: 'fecha',
    header: 'Fecha',
    sortable: true,
    width: '7.5rem',
    cell: ({ fecha }) => formatDay(fecha),
  },
  {
    key: 'marcas',
    header: 'Entrada y salida',
    width: '9rem',
    cell: ({ hora_entrada, hora_salida }) =>
      `${formatMarkTime(hora_entrada)} - ${formatMarkTime(hora_salida)}`,
  },
  {
    key: 'horas',
    header: 'Horas',
    width: '8rem',
    // Extra hours follow in brackets when above zero: 8 and 1.5 read "8 (+1.5)", while 8 and 0
    // read "8".
    cell: ({ horas_trabajadas, horas_extra }) =>
      `${horas_trabajadas}${Number(horas_extra) > 0 ? ` (+${horas_extra})` : ''}`,
  },
  {
    key: 'atraso',
    header: 'Atraso',
    width: '6rem',
    // Zero minutes and a missing value both show a dash, so being on time leaves no number to
    // read.
    cell: ({ minutos_atraso }) => (minutos_atraso ? `${minutos_atraso} min` : '-'),
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '8rem',
    phone: 'corner',
    cell: ({ estado }) => <AttendanceStateBadge value={estado} on="list" />,
  },
  {
    key: 'aprobacion',
    header: 'Aprobación',
    width: '8rem',
    // Uses the same badge and the same wording set as the state column, but on the approval, which
    // is a separate value of the day.
    cell: ({ aprobacion }) => <AttendanceStateBadge value={aprobacion} on="list" />,
  },
]

/**
 * The warning hides once its own filter is active, since its link would lead to the page already
 * open. It has separate sentences for one day and for several, because the verb changes too.
 */
export default function AttendanceIndex(props: AttendanceIndexProps) {
  const { asistencias, filters, por_decidir = 0, puedeExportar } = props
  // A filter change asks for the rows and the filters alone. The count of waiting days covers
  // every month and doesn't depend on the filters, so it is left out here and handed to the hook
  // on the next line.
  const list = useServerList(route('rrhh.asistencia.index'), filters, { only: ['asistencias', 'filters'] })
  useFreshProps('por_decidir')
  // The dialog has to be rendered for askWhy to have somewhere to ask its question. It sits once
  // at the end of the page, not in each row, and askWhy receives the row it is about.
  const { approve, askWhy, dialog } = useDayDecision()
  return (
    <AppLayout
      header={
        <PageHeader
          title="Asistencia"
          subtitle="Marcas de cada día"
          icon={<CalendarCheck />}
          actions={
            puedeExportar
              ? [
                  {
                    label: 'Exportar',
                    icon: <Download />,
                    href: route('rrhh.asistencia.exportar', filters),
                    external: true,
                    variant: 'outline',
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Asistencia - RRHH" />
      {por_decidir > 0 && filters.aprobacion !== TO_DECIDE && (
        <Alert tone="warning">
          {por_decidir === 1
            ? 'Una jornada tiene marcas que llegaron tarde y esperan tu decisión.'
            : `${por_decidir} jornadas tienen marcas que llegaron tarde y esperan tu decisión.`}{' '}
          <Link href={route('rrhh.asistencia.index', { aprobacion: TO_DECIDE })} className="underline">
            Ver
          </Link>
        </Alert>
      )}
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar colaborador..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={ATTENDANCE_STATES} />
        <SelectFilter list={list} name="aprobacion" all="Toda aprobación" options={APPROVALS} />
        <DaysFilter list={list} names={['desde', 'hasta']} label="Fecha" />
      </ListFilters>
      <DataTable
        label="Asistencia"
        rows={asistencias.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        sort={list.sort}
        loading={list.loading}
        hrefOf={({ id }) => route('rrhh.asistencia.show', id)}
        actions={row =>
          row.es_propia ? (
            <MenuItem disabled>Es tu jornada: la decide otra persona</MenuItem>
          ) : (
            <>
              <MenuItem icon={<Check />} onClick={() => approve(row)}>
                Aprobar
              </MenuItem>
              <MenuItem icon={<MessageSquareText />} onClick={() => askWhy(row, 'justificar')}>
                Justificar
              </MenuItem>
              <MenuItem icon={<X />} destructive onClick={() => askWhy(row, 'rechazar')}>
                Rechazar
              </MenuItem>
            </>
          )
        }
        empty={
          <EmptyList
            icon={CalendarCheck}
            isFiltered={list.isFiltered}
            notFound="Ninguna jornada coincide"
            none="Sin marcas en los últimos 31 días"
            purpose="Aparecen aquí cuando tu gente marca su entrada y su salida en «Mi Asistencia»."
          />
        }
      />
      <Pagination data={asistencias} />
      {dialog}
    </AppLayout>
  )
}
