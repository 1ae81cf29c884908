/*
 * Lists the custom fields a company defines for its equipment and lets users with the inventory
 * permission create, edit and delete them. One state value decides whether the dialog is mounted
 * and what it holds; the header's create button and the table's edit action both do no more than
 * set it. The rows arrive as a page prop and pass through the deletion hook before the table draws
 * them. The dialog keeps a form of its own, turns the comma-separated options into a list when it
 * sends, and calls back to clear the state once the write is done.
 */
import { Head } from '@inertiajs/react'
import { Plus, Settings } from 'lucide-react'
import { useState } from 'react'
import { useSettingsTabs } from '@/fieldservice/equipment/useSettingsTabs'
import { CUSTOM_FIELD_KINDS, type EquipmentCustomFieldRecord } from '@/fieldservice/model/equipment'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { editAndDeleteColumn } from '@/shell/lists/editAndDeleteColumn'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { CheckboxField } from '@/ui/Checkbox'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Choice = { id: number; nombre: string }
/**
 * Both lists may be missing. The page then shows its empty state, and the dialog's type select
 * offers just the global choice.
 */
type CamposCustomIndexProps = { camposCustom?: EquipmentCustomFieldRecord[]; tiposEquipo?: Choice[] }

export default function CamposCustomIndex({ camposCustom = [], tiposEquipo = [] }: CamposCustomIndexProps) {
  const empresa = useTenantId()
  // Guards the create button and the edit and delete column. As these are the two ways to open the
  // dialog, it stays closed for a user without the permission.
  const mayWrite = can(useUser(), 'gestionar inventario field service')
  const tabs = useSettingsTabs('campos-custom')
  // Null keeps the dialog closed, 'new' opens it blank, and a record opens it filled with that
  // record. Keeping all three in one value rules out a dialog that is both creating and editing.
  const [edited, setEdited] = useState<EquipmentCustomFieldRecord | 'new' | null>(null)
  // The hook takes an object with the rows under data, so the plain array is wrapped to fit. The
  // table must read shown.data, not camposCustom, to follow what the hook does with the list.
  const { list: shown, remove } = useDeletion(
    { data: camposCustom },
    {
      address: id => route('fieldservice.inventario.campos-custom.destroy', { empresa, camposCustom: id }),
      question: () => '¿Eliminar campo personalizado?',
      description: (_: EquipmentCustomFieldRecord) =>
        'Se eliminarán también los valores guardados en los equipos para este campo.',
      queuedAs: ({ nombre }: EquipmentCustomFieldRecord) => ({ title: `Eliminar el campo ${nombre}` }),
    },
  )
  // The edit and delete column must stay last: readers without the write permission get
  // columns.slice(0, -1), which drops whatever stands at the end. A column added after it would
  // vanish for them and leave the actions visible.
  const columns: Column<EquipmentCustomFieldRecord>[] = [
    { key: 'nombre', header: 'Nombre', phone: 'title', cell: ({ nombre }) => nombre },
    {
      key: 'etiqueta',
      header: 'Etiqueta',
      cell: ({ etiqueta }) => <span className="text-muted-foreground">{etiqueta || '—'}</span>,
    },
    {
      key: 'tipo',
      header: 'Tipo',
      // A kind that is not in CUSTOM_FIELD_KINDS shows its raw value, so the badge is not left
      // blank.
      cell: ({ tipo }) => (
        <Badge icon={null}>{CUSTOM_FIELD_KINDS.find(({ value }) => value === tipo)?.label ?? tipo}</Badge>
      ),
    },
    {
      key: 'tipo_equipo',
      header: 'Tipo de Equipo',
      cell: ({ tipo_equipo }) => tipo_equipo?.nombre ?? <span className="text-muted-foreground">Todos</span>,
    },
    {
      key: 'requerido',
      header: 'Requerido',
      cell: ({ requerido }) =>
        requerido ? <Badge tone="warning">Sí</Badge> : <span className="text-muted-foreground">No</span>,
    },
    {
      key: 'opciones',
      header: 'Opciones',
      // Shows at most three options and counts the rest, to keep rows low: five options give three
      // badges and "+2", while exactly three give no counter. The option text is also the React
      // key, so it has to be unique within a field.
      cell: ({ opciones }) =>
        opciones.length === 0 ? (
          '—'
        ) : (
          <span className="flex flex-wrap gap-1">
            {opciones.slice(0, 3).map(option => (
              <Badge key={option} icon={null}>
                {option}
              </Badge>
            ))}
            {opciones.length > 3 && <Badge icon={null}>+{opciones.length - 3}</Badge>}
          </span>
        ),
    },
    editAndDeleteColumn({
      of: ({ nombre }) => nombre,
      onEdit: setEdited,
      onDelete: remove,
      phone: 'foot',
    }),
  ]
  // The dialog is mounted only while something is edited, and its key is the record's id or 'new'.
  // Another record therefore gets a fresh component with its own starting values, not the inputs
  // of the one before.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración"
          subtitle="Ubicaciones y campos personalizados del inventario"
          icon={<Settings />}
          tabs={tabs}
          actions={
            mayWrite ? [{ label: 'Nuevo Campo', icon: <Plus />, onClick: () => setEdited('new') }] : []
          }
        />
      }
    >
      <Head title="Inventario - Campos Custom" />
      <DataTable
        label="Campos personalizados"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={mayWrite ? columns : columns.slice(0, -1)}
        empty={<EmptyState icon={Settings} title="No hay campos personalizados definidos" />}
      />
      {edited && (
        <FieldDialog
          key={edited === 'new' ? 'new' : edited.id}
          field={edited === 'new' ? undefined : edited}
          types={tiposEquipo}
          onClose={() => setEdited(null)}
        />
      )}
    </AppLayout>
  )
}

/** "Negro, , Blanco " → "Negro" and "Blanco" */
const optionsIn = (text: string) =>
  text
    .split(',')
    .map(option => option.trim())
    .filter(Boolean)

/**
 * Without field the dialog creates; with it the dialog updates that record. The title, the button
 * text, the route and the method all follow from this.
 */
type FieldDialogProps = { field?: EquipmentCustomFieldRecord; types: Choice[]; onClose: () => void }

function FieldDialog({ field, types, onClose }: FieldDialogProps) {
  const empresa = useTenantId()
  // The options list is joined into one text for a single input, so ["Negro", "Blanco"] starts as
  // "Negro, Blanco"; submit splits it again. An option that itself contains a comma would come
  // back as two. No input is drawn for orden and activo: they travel along unchanged, or as 1 and
  // true for a new field. An empty tipo_equipo_id stands for all types.
  const form = useWriteForm(
    () => ({
      nombre: field?.nombre ?? '',
      etiqueta: field?.etiqueta ?? '',
      tipo: field?.tipo ?? 'text',
      tipo_equipo_id: String(field?.tipo_equipo_id ?? ''),
      requerido: field?.requerido ?? false,
      opciones: (field?.opciones ?? []).join(', '),
      orden: field?.orden ?? 1,
      activo: field?.activo ?? true,
    }),
    { of: field?.id ?? 'nuevo', isEdit: field !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  // The update hands over the data function itself, while the creation hands over its result for
  // the fields of this render.
  const submit = async () => {
    // Options count only for a select. Switching the kind to another one hides the options input
    // but keeps its text in the form, so the list is emptied here; otherwise leftovers of a select
    // would be sent with, say, a number field.
    const data = (now: typeof fields) => ({
      ...now,
      opciones: now.tipo === 'select' ? optionsIn(now.opciones) : [],
    })
    const outcome = field
      ? await send(
          'PUT',
          route('fieldservice.inventario.campos-custom.update', { empresa, camposCustom: field.id }),
          { data },
        )
      : await send('POST', route('fieldservice.inventario.campos-custom.store', empresa), {
          data: data(fields),
        })
    // Any other outcome leaves the dialog open, with the input and the field errors still in view.
    if (isDone(outcome)) onClose()
  }
  // Draws one of the two required text inputs. The name serves as the key for the value, the error
  // and the change, so it must match a key of the form's fields.
  const text = (name: 'nombre' | 'etiqueta', label: string, placeholder: string) => (
    <Field label={label} required error={errors[name]}>
      <Input
        required
        value={fields[name]}
        placeholder={placeholder}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={field ? 'Editar Campo' : 'Nuevo Campo Personalizado'}
      submitText={field ? 'Guardar Cambios' : 'Crear Campo'}
      busyText="Guardando..."
      busy={busy}
      onSubmit={() => void submit()}
    >
      {text('nombre', 'Nombre técnico', 'Ej: direccion_mac, ultimo_mantenimiento')}
      {text('etiqueta', 'Etiqueta visible', 'Ej: Dirección MAC, Último mantenimiento')}
      <Field label="Tipo de Campo" required error={errors.tipo}>
        <NativeSelect
          value={fields.tipo}
          options={CUSTOM_FIELD_KINDS}
          onChange={event => change({ tipo: event.target.value })}
        />
      </Field>
      {fields.tipo === 'select' && (
        <Field
          label="Opciones (separadas por coma)"
          hint="Cada opción separada por coma"
          error={errors.opciones}
        >
          <Input
            value={fields.opciones}
            placeholder="Opción 1, Opción 2, Opción 3"
            onChange={event => change({ opciones: event.target.value })}
          />
        </Field>
      )}
      <Field
        label="Aplicar a Tipo de Equipo"
        hint='Si seleccionas "Todos", el campo aparecerá en todos los equipos'
        error={errors.tipo_equipo_id}
      >
        <NativeSelect
          value={fields.tipo_equipo_id}
          options={[
            { value: '', label: 'Todos los tipos (global)' },
            ...types.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
          ]}
          onChange={event => change({ tipo_equipo_id: event.target.value })}
        />
      </Field>
      <CheckboxField
        label="Campo requerido"
        checked={fields.requerido}
        onCheckedChange={requerido => change({ requerido })}
      />
    </FormDialog>
  )
}
