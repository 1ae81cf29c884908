/*
 * Lists the fiscal periods with filters for name, state and year, and links each row to its page.
 * The server does the filtering: useServerList gets the route and the current filters, and the
 * rows come back as props. These may be a plain array or a page with links, and the pager is drawn
 * only for the second. The choice of years is put together from the loaded rows and the year
 * already chosen.
 */
import { Head } from '@inertiajs/react'
import { CalendarRange, Eye, Plus } from 'lucide-react'
import { shortDay } from '@/accounting/model/days'
import { type FiscalPeriodRecord, periodStates } from '@/accounting/model/periods'
import { PeriodPager } from '@/accounting/periods/PeriodPager'
import type { LinkedData } from '@/lib/page'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge, type Tone } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'

/**
 * The list's own tones: a closed period is neutral here, while periodStates gives it a warning
 * tone. From periodStates this page takes the options of the filter.
 */
const TONES: Record<string, Tone> = { abierto: 'success', cerrado: 'neutral', bloqueado: 'error' }

const COLUMNS: Column<FiscalPeriodRecord>[] = [
  { key: 'nombre', header: 'Nombre', phone: 'title', cell: ({ nombre }) => nombre },
  {
    key: 'codigo',
    header: 'Código',
    width: '8rem',
    // The code is optional, and an empty one also shows as a dash.
    cell: ({ codigo }) => <span className="font-mono">{codigo || '—'}</span>,
  },
  {
    key: 'anio',
    header: 'Año Fiscal',
    width: '7rem',
    cell: ({ anio }) => <span className="font-mono">{anio}</span>,
  },
  { key: 'fecha_inicio', header: 'Inicio', width: '7.5rem', cell: period => shortDay(period.fecha_inicio) },
  { key: 'fecha_fin', header: 'Fin', width: '7.5rem', cell: period => shortDay(period.fecha_fin) },
  {
    key: 'estado',
    header: 'Estado',
    width: '7.5rem',
    phone: 'corner',
    // Shows the state's own word, not its label from periodStates. A state that TONES does not
    // know passes undefined as its tone.
    cell: ({ estado }) => <Badge tone={TONES[estado]}>{estado}</Badge>,
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    width: '6rem',
    phone: 'corner',
    align: 'end',
    // The button holds only an icon, so aria-label names the period for screen readers and tells
    // one row's link from the next.
    cell: ({ id, nombre }) => (
      <ButtonLink
        variant="ghost"
        size="icon"
        href={route('contabilidad.periodos.show', id)}
        aria-label={`Ver ${nombre}`}
        title="Ver"
      >
        <Eye />
      </ButtonLink>
    ),
  },
]

type FiscalPeriodsIndexProps = {
  /**
   * Both forms have to be told apart with Array.isArray before data or links can be read.
   */
  periodos: LinkedData<FiscalPeriodRecord> | FiscalPeriodRecord[]
  filters: Filters
}

export default function FiscalPeriodsIndex({ periodos, filters }: FiscalPeriodsIndexProps) {
  // The rows and the filters are named together, since the rows shown have to belong to the filter
  // values shown.
  const list = useServerList(route('contabilidad.periodos.index'), filters, { only: ['periodos', 'filters'] })
  const rows = Array.isArray(periodos) ? periodos : periodos.data
  // A chosen year stays on offer, also when nothing passes it.
  const chosen = Number(list.value('anio')) || []
  // The Set removes repeated years, and the sort puts the latest first: rows of 2025, 2026 and
  // 2025 with 2024 chosen give 2026, 2025, 2024. With no year chosen, Number gives 0 or NaN, so
  // chosen is an empty array and concat adds nothing. If no year is left at all, the filter is not
  // drawn.
  const years = [...new Set(rows.map(({ anio }) => anio).concat(chosen))].sort((a, b) => b - a)
  return (
    <AppLayout
      header={
        <PageHeader
          title="Períodos Contables"
          subtitle="Gestión de ejercicios y períodos fiscales"
          icon={<CalendarRange />}
          actions={[{ label: 'Nuevo Período', icon: <Plus />, href: route('contabilidad.periodos.create') }]}
        />
      }
    >
      <Head title="Períodos Contables" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre..." />
        <SelectFilter list={list} name="estado" all="Todos" options={periodStates.options} />
        {years.length > 0 && (
          <SelectFilter
            list={list}
            name="anio"
            all="Todos los años"
            options={years.map(year => ({ value: year, label: String(year) }))}
          />
        )}
      </ListFilters>
      <DataTable
        label="Períodos contables"
        rows={rows}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            icon={CalendarRange}
            none="No se encontraron períodos contables."
            purpose="Un período dice en qué días se puede anotar; los doce meses de un año se generan de una vez."
          />
        }
      />
      {!Array.isArray(periodos) && periodos.links && <PeriodPager periods={periodos} />}
    </AppLayout>
  )
}
