/*
 * Shows one import: its figures, then a tab of doubtful rows and a tab of log entries. Each list
 * comes through `useWholeList`, is filtered in the browser, and goes to `ImportedRows` to be cut
 * into pages. Both lists share one set of filters, but each keeps its own page and size. A filter
 * change passes through `change`, which also sends both lists back to their first page.
 */
import { Head } from '@inertiajs/react'
import { Download, Store } from 'lucide-react'
import { useState } from 'react'
import { formatNumber } from '@/lib/format'
import { fullName } from '@/lib/people'
import { DuplicateDetails } from '@/servicedesk/imports/DuplicateDetails'
import { exportRows } from '@/servicedesk/imports/exportRows'
import { ImportBadge } from '@/servicedesk/imports/ImportBadge'
import { ImportedRows, type Place } from '@/servicedesk/imports/ImportedRows'
import {
  distinct,
  filterDuplicates,
  filterLogs,
  type ImportFilters,
  NO_FILTERS,
} from '@/servicedesk/imports/importFilters'
import { duplicateKinds, importActions } from '@/servicedesk/imports/importWords'
import type {
  ImportDuplicateRecord,
  ImportLogRecord,
  MerchantImportRecord,
  WholeList,
} from '@/servicedesk/imports/merchantImport'
import { formatImportTime } from '@/servicedesk/imports/moments'
import { useWholeList } from '@/servicedesk/imports/useWholeList'
import { AppLayout } from '@/shell/AppLayout'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import type { ServerList } from '@/shell/lists/useServerList'
import { backAction, PageHeader } from '@/shell/PageHeader'
import type { Column } from '@/ui/DataTable'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { StatusBadge } from '@/ui/StatusBadge'
import { TabList } from '@/ui/Tabs'

/**
 * Either list may be absent from the page's props, so `useWholeList` is given an address along
 * with whatever came.
 */
type ImportShowProps = {
  importacion: MerchantImportRecord
  duplicados?: WholeList<ImportDuplicateRecord>
  logs?: WholeList<ImportLogRecord>
}

/**
 * The part of the code column that both tables share; each adds its own cell, since a log entry
 * may have no code.
 */
const code = { key: 'codigo_comercio', header: 'Código' } as const

const DUPLICATE_COLUMNS: Column<ImportDuplicateRecord>[] = [
  { ...code, cell: row => <span className="font-medium">{row.codigo_comercio}</span> },
  { key: 'serie', header: 'Serie', cell: ({ serie }) => serie },
  {
    key: 'tipo',
    header: 'Tipo',
    cell: ({ tipo }) => <StatusBadge of={duplicateKinds} value={tipo} />,
  },
  {
    key: 'detalles',
    header: 'Detalles',
    phone: 'title',
    // The minimum width keeps the boxes readable inside a table, and `font-normal` undoes the
    // weight of a title cell.
    cell: row => (
      <div className="phone:min-w-52 font-normal">
        <DuplicateDetails row={row} />
      </div>
    ),
  },
  { key: 'created_at', header: 'Fecha', cell: ({ created_at }) => formatImportTime(created_at) },
]

/**
 * An empty code also becomes a dash because of `||`. The merchant may be missing altogether, hence
 * `?.` before its name, and there `??` replaces just null and undefined.
 */
const LOG_COLUMNS: Column<ImportLogRecord>[] = [
  { ...code, cell: row => <span className="font-medium">{row.codigo_comercio || '—'}</span> },
  { key: 'comercio', header: 'Comercio', cell: ({ comercio }) => comercio?.nombre_fantasia ?? '—' },
  {
    key: 'accion',
    header: 'Acción',
    phone: 'corner',
    cell: ({ accion }) => <StatusBadge of={importActions} value={accion} />,
  },
  { key: 'descripcion', header: 'Descripción', cell: ({ descripcion }) => descripcion },
  { key: 'created_at', header: 'Fecha', cell: ({ created_at }) => formatImportTime(created_at) },
]

/**
 * Both lists start from this same object, so a place must be replaced and not modified. The size
 * should be one of the options that `ImportedRows` offers.
 */
const FIRST: Place = { page: 1, size: 20 }

/** What an import of merchants did, and the rows that it had doubts about. */
export default function ImportShow({ importacion, duplicados, logs }: ImportShowProps) {
  const { id } = importacion
  // Opens on the duplicates if the import counted any, otherwise on the log. This is read on the
  // first render only, so later props do not move the user to another tab.
  const [tab, setTab] = useState(importacion.duplicados_detectados ? 'duplicados' : 'logs')
  const [filters, setFilters] = useState(NO_FILTERS)
  // Kept here and not in `ImportedRows`, which is unmounted or given other props when the tab
  // changes, so each tab returns to the page it was on.
  const [places, setPlaces] = useState({ duplicados: FIRST, logs: FIRST })
  // Wanted from the start, whichever tab is open: the tab label shows its total, and its codes
  // feed the merchant filter.
  const duplicates = useWholeList(duplicados, {
    url: route('qpl.import.duplicados', id),
    isWanted: true,
    failed: 'Error cargando duplicados: ',
  })
  // Wanted only while its tab is open, so a visit that stays on the duplicates does not ask for
  // the log.
  const entries = useWholeList(logs, {
    url: route('qpl.import.logs', id),
    isWanted: tab === 'logs',
    failed: 'Error cargando logs: ',
  })

  // Merges a partial change and returns both lists to page 1, keeping their sizes. Without that, a
  // user on page 3 of 45 rows, 20 to a page, who filters down to 12 would be shown rows 41
  // onwards, which is an empty table. The updates build on the latest state, so two changes in a
  // row do not undo each other.
  const change = (changes: Partial<ImportFilters>) => {
    setFilters(now => ({ ...now, ...changes }))
    setPlaces(now => ({
      duplicados: { ...now.duplicados, page: 1 },
      logs: { ...now.logs, page: 1 },
    }))
  }
  // The export gets these filtered rows and not the page on screen: with 45 matches and 20 to a
  // page, it is handed all 45. The tab labels use the lists' totals instead, so filtering does not
  // change them.
  const foundDuplicates = filterDuplicates(duplicates.rows, filters)
  const foundEntries = filterLogs(entries.rows, filters)

  return (
    <AppLayout
      header={
        <PageHeader
          title={`Importación #${id}`}
          actions={[
            backAction(route('qpl.import.index')),
            {
              label: 'Descargar archivo',
              icon: <Download />,
              href: route('qpl.import.download', id),
              external: true,
              variant: 'outline',
            },
            { label: 'Ver comercios', icon: <Store />, href: route('qpl.comercios.index') },
          ]}
        />
      }
    >
      <Head title={`Importación #${id}`} />
      <div className="flex flex-wrap items-center justify-between gap-2 text-muted-foreground">
        <p>
          {formatImportTime(importacion.created_at)} · {fullName(importacion.usuario) || '-'}
        </p>
        <ImportBadge state={importacion.estado} />
      </div>
      <Figures of={importacion} />
      <TabList
        value={tab}
        onChange={setTab}
        items={[
          { value: 'duplicados', label: `Duplicados (${formatNumber(duplicates.total)})` },
          { value: 'logs', label: `Registro (${formatNumber(entries.total)})` },
        ]}
      />
      <Filters
        filters={filters}
        onChange={change}
        tab={tab}
        codes={distinct([...duplicates.rows, ...entries.rows].map(row => row.codigo_comercio))}
        actions={distinct(entries.rows.map(({ accion }) => accion))}
      />
      {tab === 'duplicados' ? (
        <ImportedRows
          label="Duplicados"
          list={duplicates}
          found={foundDuplicates}
          columns={DUPLICATE_COLUMNS}
          place={places.duplicados}
          onPlace={place => setPlaces({ ...places, duplicados: place })}
          onExport={() => exportRows('duplicados', id, foundDuplicates)}
        />
      ) : (
        <ImportedRows
          label="Registro de la importación"
          list={entries}
          found={foundEntries}
          columns={LOG_COLUMNS}
          place={places.logs}
          onPlace={place => setPlaces({ ...places, logs: place })}
          onExport={() => exportRows('logs', id, foundEntries)}
        />
      )}
    </AppLayout>
  )
}

/**
 * Uses the counts stored with the import, not the lengths of the lists, so the figures stand
 * before any list has loaded and ignore the filters.
 */
function Figures({ of }: { of: MerchantImportRecord }) {
  const figures = [
    ['Registros', of.total_registros],
    ['Comercios nuevos', of.comercios_nuevos],
    ['Comercios actualizados', of.comercios_actualizados],
    ['Duplicados', of.duplicados_detectados],
  ] as const
  // The term precedes its number in the markup, as a description list requires, and
  // `flex-col-reverse` puts the number on top for the eye.
  return (
    <dl className="card grid grid-cols-2 phone:grid-cols-4 gap-4 p-4">
      {figures.map(([name, count]) => (
        <div key={name} className="flex flex-col-reverse justify-end">
          <dt className="text-muted-foreground">{name}</dt>
          <dd className="font-semibold text-xl tabular-nums">{formatNumber(count)}</dd>
        </div>
      ))}
    </dl>
  )
}

/**
 * `codes` and `actions` are drawn from the rows at hand, so these choices grow once the log has
 * loaded.
 */
type FiltersProps = {
  filters: ImportFilters
  onChange: (changes: Partial<ImportFilters>) => void
  tab: string
  codes: string[]
  actions: string[]
}

/**
 * Choosing this sets `codigo` to the empty string, which `isFiltered` counts as not set.
 */
const ALL_MERCHANTS = { value: '', label: 'Todos los comercios' }

/**
 * Adapts the local filters to the `ServerList` that the shared fields expect. Sorting and loading
 * are filled with idle values, since nothing is asked of the server. The third field follows the
 * tab: kinds for duplicates, actions for the log. `isFiltered` looks at all filters, so a `tipo`
 * chosen on one tab still counts while the other is open.
 */
function Filters({ filters, onChange, tab, codes, actions }: FiltersProps) {
  // The fields of server lists, over rows that are here already.
  const list: ServerList = {
    // The cast hides mistakes from the type checker: a field name below that is not a key of
    // `ImportFilters` would simply read as undefined.
    value: name => filters[name as keyof ImportFilters],
    choose: onChange,
    // Typing gives a name and a value, which become a change of one key, so it merges with the
    // other filters as a choice does.
    type: (name, value) => onChange({ [name]: value }),
    // Goes through `onChange` like any other change, so clearing also returns both lists to page
    // 1.
    clear: () => onChange(NO_FILTERS),
    isFiltered: Object.values(filters).some(Boolean),
    loading: false,
    sort: { key: undefined, direction: 'asc', toggle: () => undefined },
  }
  return (
    <ListFilters list={list}>
      <SearchFilter list={list} placeholder="Buscar en la importación..." />
      {tab === 'duplicados' ? (
        <SelectFilter list={list} name="tipo" all="Todos los tipos" options={duplicateKinds.options} />
      ) : (
        <SelectFilter
          list={list}
          name="accion"
          all="Todas las acciones"
          options={actions.map(value => ({ value, label: importActions.label(value) }))}
        />
      )}
      <SearchableSelect
        aria-label="Comercio"
        className="w-52 max-phone:w-full"
        options={[ALL_MERCHANTS, ...codes.map(value => ({ value, label: value }))]}
        value={filters.codigo}
        onValueChange={codigo => onChange({ codigo })}
      />
      <DaysFilter list={list} names={['desde', 'hasta']} label="Fecha" />
    </ListFilters>
  )
}
