/*
 * Lists the units of measure in a table with a search, and lets those who may write stock create,
 * edit and delete them. The rows come from the page's props and pass through useDeletion before
 * the table draws them, while useServerList serves the filters and the loading state. One state,
 * edited, tells whether the dialog is open and for which unit. UnitDialog sends the form and, once
 * the outcome counts as done, calls onClose, which clears that state.
 */
import { Head } from '@inertiajs/react'
import { Plus, Ruler } from 'lucide-react'
import { useState } from 'react'
import type { UnidadMedida } from '@/finance/model/catalogues'
import { useMayWriteStock } from '@/finance/stock/stockRights'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { editAndDeleteColumn } from '@/shell/lists/editAndDeleteColumn'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input } from '@/ui/Field'

/**
 * These need nothing from the component, so they are made once. Who may only read gets exactly
 * these columns; who may write gets one more for editing and deleting.
 */
const COLUMNS: Column<UnidadMedida>[] = [
  { key: 'nombre', header: 'Nombre', phone: 'title', cell: ({ nombre }) => <b>{nombre}</b> },
  { key: 'abreviatura', header: 'Abreviatura', cell: ({ abreviatura }) => <Badge>{abreviatura}</Badge> },
  {
    key: 'descripcion',
    header: 'Descripción',
    // An empty text shows the dash too, as || replaces '' where ?? would keep it.
    cell: ({ descripcion }) => <span className="text-muted-foreground">{descripcion || '-'}</span>,
  },
  {
    key: 'activo',
    header: 'Estado',
    cell: ({ activo }) => (
      <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activa' : 'Inactiva'}</Badge>
    ),
  },
]

type UnitsOfMeasureIndexProps = { unidades?: UnidadMedida[]; filters?: Filters }

export default function UnitsOfMeasureIndex({ unidades = [], filters = {} }: UnitsOfMeasureIndexProps) {
  // The names in only are those of this page's props, so renaming a prop means changing it here as
  // well.
  const list = useServerList(route('finanzas.unidades-medida.index'), filters, {
    only: ['unidades', 'filters'],
  })
  // The hook takes an object with data, as paged lists have, so the plain array is wrapped for it.
  // The result is called shown because list already names the filters' side.
  const { list: shown, remove } = useDeletion(
    { data: unidades },
    {
      address: id => route('finanzas.unidades-medida.destroy', id),
      question: () => '¿Eliminar unidad de medida?',
      description: (_: UnidadMedida) =>
        'Esta acción no se puede deshacer. La unidad será eliminada permanentemente.',
      queuedAs: ({ nombre }: UnidadMedida) => ({ title: `Eliminar la unidad ${nombre}` }),
    },
  )
  // Three cases: null keeps the dialog unmounted, 'new' opens it empty, and a unit opens it with
  // that unit's values. A missing unit alone couldn't tell a new one from a closed dialog.
  const [edited, setEdited] = useState<UnidadMedida | 'new' | null>(null)
  const create = { label: 'Nueva Unidad', icon: <Plus />, onClick: () => setEdited('new') }
  const mayWrite = useMayWriteStock()
  // onEdit receives setEdited itself, so the row handed to it becomes the edited unit and opens
  // the dialog.
  const columns: Column<UnidadMedida>[] = [
    ...COLUMNS,
    editAndDeleteColumn({
      of: ({ nombre }) => nombre,
      onEdit: setEdited,
      onDelete: remove,
    }),
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Unidades de Medida"
          subtitle="Gestión de unidades para productos y presupuestos"
          icon={<Ruler />}
          actions={mayWrite ? [create] : []}
        />
      }
    >
      <Head title="Unidades de Medida" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre o abreviatura..." />
      </ListFilters>
      <DataTable
        label="Unidades de medida"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={mayWrite ? columns : COLUMNS}
        loading={list.loading}
        empty={
          <EmptyState
            icon={Ruler}
            title="No hay unidades de medida"
            description="Crea tu primera unidad de medida para comenzar."
            action={mayWrite && <Button onClick={create.onClick}>Nueva Unidad</Button>}
          />
        }
      />
      {edited && (
        <UnitDialog
          key={edited === 'new' ? 'new' : edited.id}
          unit={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}

/**
 * Mounted only while something is edited, under a key made of the unit's id or 'new'. Going from
 * one unit to another therefore mounts a fresh dialog, and the state of the first isn't carried
 * over.
 */
function UnitDialog({ unit, onClose }: { unit?: UnidadMedida; onClose: () => void }) {
  // Without a unit the fields begin empty and active, and of is undefined. With one they begin
  // with its values, and a stored false in activo is kept.
  const form = useWriteForm(
    () => ({
      nombre: unit?.nombre ?? '',
      abreviatura: unit?.abreviatura ?? '',
      descripcion: unit?.descripcion ?? '',
      activo: unit?.activo ?? true,
    }),
    { of: unit?.id, isEdit: unit !== undefined },
  )
  const { fields, errors, change, send, reset, busy } = form
  // Waits for the outcome, because the dialog may close only when the write is done. After any
  // other outcome it stays open, with the errors beside their fields.
  const submit = async () => {
    const outcome = unit
      ? await send('PUT', route('finanzas.unidades-medida.update', unit.id))
      : await send('POST', route('finanzas.unidades-medida.store'))
    if (isDone(outcome)) onClose()
  }
  // Only the description may be left out; the other two are marked as required.
  const text = (name: 'nombre' | 'abreviatura' | 'descripcion', label: string, placeholder: string) => (
    <Field label={label} required={name !== 'descripcion'} error={errors[name]}>
      <Input
        value={fields[name]}
        placeholder={placeholder}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  // open is constant, since mounting and unmounting is what shows and hides the dialog. The
  // checkbox for activo appears only for an existing unit, so a new one keeps its initial true.
  return (
    <FormDialog
      form={form}
      open
      onClose={() => {
        // The next one begins empty.
        reset()
        // Comes after the reset because it clears edited, and with that this dialog is unmounted.
        onClose()
      }}
      title={unit ? 'Editar Unidad de Medida' : 'Nueva Unidad de Medida'}
      submitText={unit ? 'Guardar Cambios' : 'Crear Unidad'}
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      {text('nombre', 'Nombre', 'Ej: Kilogramo')}
      {text('abreviatura', 'Abreviatura', 'Ej: kg')}
      {text('descripcion', 'Descripción', 'Descripción opcional')}
      {unit && (
        <CheckboxField
          label="Activa"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      )}
    </FormDialog>
  )
}
