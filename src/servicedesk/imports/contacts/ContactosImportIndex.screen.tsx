/*
 * Shows the history of contact imports as a paged table that can be narrowed by state and by days.
 * The filters live in local state, seeded from the page's props, and each change is sent to the
 * server as a new visit, which brings the rows back as props. Nothing is filtered in the browser.
 */
import { Head, router } from '@inertiajs/react'
import { History, Plus } from 'lucide-react'
import { useState } from 'react'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import type { ContactImportRecord } from '@/servicedesk/imports/contacts/contactImport'
import { HistoryActions } from '@/servicedesk/imports/HistoryActions'
import { formatImportTime } from '@/servicedesk/imports/moments'
import { ResultCounts } from '@/servicedesk/imports/ResultCounts'
import { importStates } from '@/servicedesk/model/importStatus'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * An empty string means the filter is off. The keys are also the names of the query parameters.
 */
type Filters = { estado: string; fecha_desde: string; fecha_hasta: string }

const COLUMNS: Column<ContactImportRecord>[] = [
  { key: 'id', header: 'ID', width: '4.5rem', cell: ({ id }) => `#${id}` },
  {
    key: 'nombre_archivo',
    header: 'Archivo',
    phone: 'title',
    // A long name is cut to one line, so the title keeps the whole of it within reach.
    cell: ({ nombre_archivo }) => (
      <span className="block truncate" title={nombre_archivo}>
        {nombre_archivo}
      </span>
    ),
  },
  {
    key: 'usuario',
    header: 'Usuario',
    className: 'truncate',
    // With || an empty name gives the dash too; ?? would leave the cell blank.
    cell: ({ usuario }) => fullName(usuario) || '-',
  },
  { key: 'created_at', header: 'Fecha', cell: ({ created_at }) => formatImportTime(created_at) },
  {
    key: 'resultados',
    header: 'Resultados',
    // Counts may be undefined here: ResultCounts turns them into 0 and leaves out the line of
    // errors when there are none.
    cell: row => (
      <ResultCounts
        counts={[
          [row.contactos_nuevos, 'nuevos', 'success'],
          [row.contactos_actualizados, 'actualizados', 'info'],
          [row.errores_detectados, 'errores', 'error'],
          [row.total_registros, 'total', 'muted'],
        ]}
      />
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    cell: ({ estado }) => <StatusBadge of={importStates} value={estado} />,
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    align: 'end',
    cell: ({ id, nombre_archivo }) => (
      <HistoryActions
        of={nombre_archivo}
        show={route('qpl.contactos-import.show', id)}
        download={route('qpl.contactos-import.download', id)}
      />
    ),
  },
]

type ContactosImportIndexProps = {
  importaciones: LinkedData<ContactImportRecord>
  filtros?: Partial<Record<keyof Filters, string | null>>
}

/** Every workbook of contacts that was imported. */
export default function ContactosImportIndex({ importaciones, filtros }: ContactosImportIndexProps) {
  const list = route('qpl.contactos-import.index')
  // Read from the props only when the page mounts. Null and missing both become '', which keeps
  // the select controlled and lets isFiltered take the filter as off.
  const [filters, setFilters] = useState<Filters>({
    estado: filtros?.estado ?? '',
    fecha_desde: filtros?.fecha_desde ?? '',
    fecha_hasta: filtros?.fecha_hasta ?? '',
  })
  // Sends all three filters, not just the changed one, or the others would be lost: with a state
  // already chosen, picking 2025-03-07 as the first day sends both. No page number goes along.
  const choose = (changes: Partial<Filters>) => {
    // Built apart because setFilters changes `filters` only at the next render; sending `filters`
    // itself would lag one change behind.
    const next = { ...filters, ...changes }
    setFilters(next)
    // preserveState keeps the page mounted. Without it the day inputs would be made anew at each
    // change and lose what is being typed.
    router.get(list, next, { preserveState: true, preserveScroll: true })
  }
  // Lets the empty table tell a search without matches from a history without imports.
  const isFiltered = Object.values(filters).some(Boolean)
  // Limpiar Filtros visits the bare list without preserveState, so the page mounts afresh. That is
  // what empties the day inputs as well, since they read their start only once.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Historial de Importaciones de Contactos"
          subtitle="Gestiona las importaciones de contactos"
          icon={<History />}
          actions={[
            { label: 'Nueva Importación', icon: <Plus />, href: route('qpl.contactos-import.create') },
          ]}
        />
      }
    >
      <Head title="Historial de Importaciones de Contactos" />
      <search className="card grid phone:grid-cols-4 grid-cols-2 items-end gap-3 p-4">
        <Field label="Estado">
          <NativeSelect
            value={filters.estado}
            onChange={event => choose({ estado: event.target.value })}
            placeholder="Todos"
            options={importStates.options}
          />
        </Field>
        <DayField
          label="Fecha Desde"
          start={filters.fecha_desde}
          onChange={day => choose({ fecha_desde: day })}
        />
        <DayField
          label="Fecha Hasta"
          start={filters.fecha_hasta}
          onChange={day => choose({ fecha_hasta: day })}
        />
        <Button variant="outline" onClick={() => router.get(list)}>
          Limpiar Filtros
        </Button>
      </search>
      <DataTable
        label="Importaciones de contactos"
        rows={importaciones.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        empty={
          <EmptyList
            isFiltered={isFiltered}
            icon={History}
            none="No hay importaciones registradas"
            purpose="Sube una planilla con la gente de tus comercios: aquí queda qué entró y qué no."
          />
        }
      />
      <LinkPager data={importaciones} />
    </AppLayout>
  )
}

/**
 * `start` is the input's defaultValue: a later change to it doesn't reach a field already on the
 * page.
 */
type DayFieldProps = { label: string; start: string; onChange: (day: string) => void }

/** The browser keeps the day: while one is typed it reports none, or one of the first century. */
function DayField({ label, start, onChange }: DayFieldProps) {
  // Compared as text, which works because the browser gives the year first, in four digits. While
  // 2025 is typed the year passes through 0002, 0020 and 0202, all below '1900' and held back;
  // '2025-03-07' goes through. An empty value goes through too, so clearing the day lifts the
  // filter.
  return (
    <Field label={label}>
      <Input
        type="date"
        defaultValue={start}
        onChange={({ target }) => (target.value === '' || target.value >= '1900') && onChange(target.value)}
      />
    </Field>
  )
}
