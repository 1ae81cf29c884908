/*
 * Lists past merchant imports, a page at a time as the server sends them. `COLUMNS` turns each
 * record into cells, with the counts, state and links drawn by shared components, and `LinkPager`
 * moves between pages using the same `importaciones` that fills the table. There is no filtering
 * or sorting here.
 */
import { Head } from '@inertiajs/react'
import { History, Plus } from 'lucide-react'
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { HistoryActions } from '@/servicedesk/imports/HistoryActions'
import type { MerchantImportRecord } from '@/servicedesk/imports/merchantImport'
import { formatImportTime } from '@/servicedesk/imports/moments'
import { ResultCounts } from '@/servicedesk/imports/ResultCounts'
import { importStates } from '@/servicedesk/model/importStatus'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { PageHeader } from '@/shell/PageHeader'
import { type Column, DataTable } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Kept outside the component because no cell depends on its state, so the columns stay the same
 * array from one render to the next.
 */
const COLUMNS: Column<MerchantImportRecord>[] = [
  { key: 'created_at', header: 'Fecha', cell: ({ created_at }) => formatImportTime(created_at) },
  {
    key: 'usuario',
    header: 'Usuario',
    // With `||` an empty name gives the dash too, which `??` would let through as a blank cell.
    cell: ({ usuario }) => fullName(usuario) || '-',
  },
  {
    key: 'total_registros',
    header: 'Registros',
    cell: ({ total_registros }) => counted(total_registros, 'comercio'),
  },
  {
    key: 'resultados',
    header: 'Resultados',
    // The words and tones match the `counts` that the upload page gives to its panel, so a result
    // reads the same in both places; change them together.
    cell: ({ comercios_nuevos, comercios_actualizados, duplicados_detectados }) => (
      <ResultCounts
        counts={[
          [comercios_nuevos, 'nuevos', 'success'],
          [comercios_actualizados, 'actualizados', 'info'],
          [duplicados_detectados, 'duplicados', 'error'],
        ]}
      />
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    phone: 'corner',
    // Takes its words from `importStates`, as the badge on the import's own page does, so the two
    // agree on a state.
    cell: ({ estado }) => <StatusBadge of={importStates} value={estado} />,
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    align: 'end',
    // The time of the import goes into the label because the icons are the same in every row and
    // would otherwise sound alike. `route` is called while a cell is drawn, not when the module
    // loads.
    cell: ({ id, created_at }) => (
      <HistoryActions
        of={`la importación del ${formatImportTime(created_at)}`}
        show={route('qpl.import.show', id)}
        download={route('qpl.import.download', id)}
      />
    ),
  },
]

/** Every workbook of merchants that was imported. */
export default function ImportIndex({ importaciones }: { importaciones: LinkedData<MerchantImportRecord> }) {
  // `importaciones` carries both the rows, in `data`, and what the pager needs, so it goes to
  // `LinkPager` whole.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Historial de Importaciones"
          subtitle="Gestiona todas tus importaciones de datos"
          icon={<History />}
          actions={[{ label: 'Nueva Importación', icon: <Plus />, href: route('qpl.import.create') }]}
        />
      }
    >
      <Head title="Historial de Importaciones" />
      <DataTable
        label="Importaciones de comercios"
        rows={importaciones.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        empty={
          <EmptyList
            icon={History}
            none="No hay importaciones registradas"
            purpose="Sube una planilla con tus comercios: aquí queda qué entró y qué no."
          />
        }
      />
      <LinkPager data={importaciones} />
    </AppLayout>
  )
}
