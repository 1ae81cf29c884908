/*
 * Shows one master table at a time, with a navigation to the others, and lets its rows be
 * searched, added, edited and deleted. The columns arrive from the server with the rows, so the
 * cells, the table and the dialog are all built from them and no table is written out here. The
 * search works in the browser on the rows already received. Which row the dialog is open for is
 * kept in `edited`, and writes name the active section in their route.
 */
import { Head } from '@inertiajs/react'
import { Check, Plus, Settings, X } from 'lucide-react'
import { useState } from 'react'
import type {
  HrMasterTableColumn,
  HrMasterTableData,
  HrSettingsSection,
  MasterRow,
} from '@/hr/model/masterTables'
import { MasterRowDialog } from '@/hr/settings/MasterRowDialog'
import { SectionNavigation } from '@/hr/settings/SectionNavigation'
import { sectionIcon } from '@/hr/settings/sectionIcons'
import { counted, formatDay, formatNumber } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { SearchBox } from '@/ui/SearchBox'

type HrSettingsProps = { secciones: HrSettingsSection[]; seccionActiva: string; datos: HrMasterTableData }

/** So many rows are seen at a glance. */
const FEW = 5

/** Every field counts, also one without a column. */
function matching(rows: MasterRow[], term: string): MasterRow[] {
  const wanted = term.toLowerCase()
  // A blank search gives back the rows untouched instead of looking for spaces.
  if (!wanted.trim()) return rows
  // Null and undefined become an empty text first; otherwise a search for "null" would find every
  // row with a gap.
  return rows.filter(row =>
    Object.values(row).some(value =>
      String(value ?? '')
        .toLowerCase()
        .includes(wanted),
    ),
  )
}

/**
 * The order of the cases matters: yes-or-no comes first, so that a missing value reads as "No" and
 * not as a dash.
 */
function cellOf({ key, type, opciones }: HrMasterTableColumn, row: MasterRow) {
  const value = row[key]
  if (type === 'boolean') {
    return value ? (
      <Badge tone="success" icon={<Check />}>
        Sí
      </Badge>
    ) : (
      <Badge icon={<X />}>No</Badge>
    )
  }
  // Only null and undefined count as missing. A 0 goes on and is shown as a number.
  if (value === null || value === undefined) return '-'
  // Options hold their value as text, so a stored 3 is compared as "3". They are tried before the
  // type, because a number column with options should show the label and not the figure.
  const option = opciones?.find(option => option.value === String(value))
  if (option) return option.label
  if (type === 'date') return formatDay(String(value))
  return type === 'number' ? formatNumber(Number(value)) : String(value)
}

export default function HrSettings({ secciones, seccionActiva, datos }: HrSettingsProps) {
  const { items, columnas, readonly = false, mensaje } = datos
  const [term, setTerm] = useState('')
  // Null means no dialog, 'new' an empty one, and a row the one being edited.
  const [edited, setEdited] = useState<MasterRow | 'new' | null>(null)
  // An unknown id falls back to the first section. With no sections at all this is undefined,
  // hence the `?.` further down.
  const section = secciones.find(({ id }) => id === seccionActiva) ?? secciones[0]
  const Icon = sectionIcon(section?.icono)
  // The search box is drawn only above FEW rows, so below that the term has to be ignored as well.
  // If a deletion takes a searched table from 6 rows to 5, the box goes away, and a term still at
  // work would hide rows with no means of clearing it.
  const rows = matching(items, items.length > FEW ? term : '')

  /** By its first column people tell a row from the others. */
  const nameOf = (row: MasterRow) => {
    // A table without columns leaves `first` undefined, and the id serves as the name.
    const [first] = columnas ?? []
    return String((first && cellOf(first, row)) ?? row.id)
  }
  // Nothing is sent until the question is answered with yes. Keeping the page's state leaves the
  // search term in place after the deletion. The name is taken once, so the question and the title
  // of the queued write agree.
  const remove = async (row: MasterRow) => {
    const name = nameOf(row)
    const title = `¿Eliminar "${name}"?`
    if (!(await ask({ title, confirmText: 'Eliminar', variant: 'destructive' }))) return
    await write(
      'DELETE',
      route('rrhh.configuracion.destroy', [seccionActiva, row.id!]),
      {},
      { preserveScroll: true, preserveState: true, queuedAs: { title: `Eliminar ${name}` } },
    )
  }

  // A read-only table gets no column of actions, just as it gets no button for adding, so nothing
  // on the page opens the dialog or deletes a row.
  const columns: Column<MasterRow>[] = [
    ...(columnas ?? []).map(column => ({
      key: column.key,
      header: column.label,
      width: column.type === 'date' ? '7rem' : undefined,
      // Each cell function holds on to its own column, which is how a single cellOf can draw them
      // all.
      cell: (row: MasterRow) => cellOf(column, row),
    })),
    ...(readonly
      ? []
      : [
          {
            key: 'acciones',
            header: 'Acciones',
            hasButtons: true,
            align: 'end' as const,
            width: '6.5rem',
            phone: 'corner' as const,
            cell: (row: MasterRow) => (
              <span className="flex justify-end">
                <EditAndDeleteIcons
                  of={nameOf(row)}
                  edit={() => setEdited(row)}
                  onDelete={() => void remove(row)}
                />
              </span>
            ),
          },
        ]),
  ]
  // Moving to another section keeps this component's state, so the navigation clears the term
  // through `onOpen`; the next table would otherwise start out filtered. Closing the dialog sets
  // `edited` to null, which removes it altogether, and the next opening begins with a fresh one.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración General"
          subtitle="Gestión de tablas maestras del módulo RRHH"
          icon={<Settings />}
        />
      }
    >
      <Head title="Configuración - RRHH" />
      <div className="flex items-start gap-4 max-lg:flex-col max-lg:items-stretch">
        <SectionNavigation sections={secciones} active={seccionActiva} onOpen={() => setTerm('')} />
        <section className="flex min-w-0 flex-1 flex-col gap-3">
          <header className="flex min-h-9 items-center gap-3">
            <Icon className="size-5 text-muted-foreground" aria-hidden />
            <h2 className="font-semibold text-lg">{section?.nombre}</h2>
            <span className="text-muted-foreground">{counted(rows.length, 'registro')}</span>
            {!readonly && (
              <Button className="ml-auto" onClick={() => setEdited('new')}>
                <Plus /> Agregar
              </Button>
            )}
          </header>
          {readonly && mensaje && <Alert>{mensaje}</Alert>}
          {items.length > FEW && <SearchBox value={term} onChange={setTerm} placeholder="Buscar..." />}
          {columnas && (
            <DataTable
              label={section?.nombre ?? 'Registros'}
              rows={rows}
              rowKey={row => String(row.id)}
              columns={columns}
              empty={<EmptyState title="No se encontraron registros" />}
            />
          )}
        </section>
      </div>
      {edited && columnas && (
        <MasterRowDialog
          section={seccionActiva}
          columns={columnas}
          row={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}
