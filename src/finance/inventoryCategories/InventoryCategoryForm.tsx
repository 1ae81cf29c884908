import { Head } from '@inertiajs/react'
import { FolderTree } from 'lucide-react'
import type { CategoriaInventario } from '@/finance/model/products'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ColorField } from '@/ui/ColorField'
import { capitals } from '@/ui/capitals'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type InventoryCategoryFormProps = {
  categoria?: CategoriaInventario
  categoriasParent?: { id: number; nombre: string }[]
}

const ROOT = 'ninguna'

export function InventoryCategoryForm({ categoria, categoriasParent = [] }: InventoryCategoryFormProps) {
  const form = useWriteForm(
    () => ({
      nombre: categoria?.nombre ?? '',
      codigo: categoria?.codigo ?? '',
      parent_id: String(categoria?.parent_id ?? ''),
      color: categoria?.color || '#3B82F6',
      descripcion: categoria?.descripcion ?? '',
      activo: categoria?.activo ?? true,
    }),
    { of: categoria?.id },
  )
  const { fields, errors, change, send, busy, waiting } = form
  const list = route('inventario.categorias.index')
  const title = categoria ? `Editar: ${categoria.nombre}` : 'Nueva Categoría'
  const submit = () =>
    categoria
      ? send('PUT', route('inventario.categorias.update', categoria.id))
      : send('POST', route('inventario.categorias.store'))
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={
            categoria ? 'Modificar categoría de inventario' : 'Crear una nueva categoría de inventario'
          }
          icon={<FolderTree />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={categoria ? `Editar ${categoria.nombre}` : title} />
      <FormCard
        title="Información de la Categoría"
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={categoria ? 'Guardar Cambios' : 'Crear Categoría'}
            busyText="Guardando..."
            busy={busy}
            disabled={waiting !== undefined}
          />
        }
      >
        {waiting !== undefined && (
          <Alert tone="info">Guardado en este dispositivo: se enviará cuando vuelva la conexión.</Alert>
        )}
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Nombre" required error={errors.nombre}>
            <Input
              value={fields.nombre}
              placeholder="Ej: Electrónica"
              onChange={event => change({ nombre: event.target.value })}
            />
          </Field>
          <Field label="Código" required error={errors.codigo}>
            <Input
              value={fields.codigo}
              placeholder="Ej: ELEC"
              onChange={event => change({ codigo: capitals(event) })}
            />
          </Field>
          <Field label="Categoría Padre" error={errors.parent_id}>
            <NativeSelect
              value={fields.parent_id || ROOT}
              options={[
                { value: ROOT, label: 'Sin padre (raíz)' },
                ...categoriasParent
                  .filter(({ id }) => id !== categoria?.id)
                  .map(({ id, nombre }) => ({ value: String(id), label: nombre })),
              ]}
              onChange={event => change({ parent_id: event.target.value === ROOT ? '' : event.target.value })}
            />
          </Field>
          <ColorField
            label="Color"
            usual="#3B82F6"
            value={fields.color}
            onChange={color => change({ color })}
            error={errors.color}
          />
        </div>
        <Field label="Descripción" error={errors.descripcion}>
          <Textarea
            rows={3}
            value={fields.descripcion}
            placeholder="Descripción de la categoría..."
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
        <SwitchField
          label="Categoría activa"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
