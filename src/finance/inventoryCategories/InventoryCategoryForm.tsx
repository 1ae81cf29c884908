/*
 * Draws the form for an inventory category: a new one when no `categoria` is given, otherwise the
 * one that is. useWriteForm holds the fields, RecordForm gets that form with the record and the
 * prefix of its routes, and the choice of parent and the colour are added inside it.
 */
import { FolderTree } from 'lucide-react'
import type { CategoriaInventario } from '@/finance/model/products'
import { withHeld } from '@/finance/stock/choices'
import { RecordForm } from '@/finance/stock/RecordForm'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ColorField } from '@/ui/ColorField'
import { Field, NativeSelect } from '@/ui/Field'

type InventoryCategoryFormProps = {
  categoria?: CategoriaInventario
  categoriasParent?: { id: number; nombre: string }[]
}

/**
 * Stands in the select for "no parent", which the field itself holds as an empty string. It is
 * swapped in for showing and swapped back on change, so it never gets into the fields.
 */
const ROOT = 'ninguna'

export function InventoryCategoryForm({ categoria, categoriasParent = [] }: InventoryCategoryFormProps) {
  // The colour falls back with `||`, so an empty one gets the default too; `activo` uses `??`,
  // which keeps a stored false.
  const form = useWriteForm(
    () => ({
      nombre: categoria?.nombre ?? '',
      codigo: categoria?.codigo ?? '',
      parent_id: String(categoria?.parent_id ?? ''),
      color: categoria?.color || '#3B82F6',
      descripcion: categoria?.descripcion ?? '',
      activo: categoria?.activo ?? true,
    }),
    { of: categoria?.id, isEdit: categoria !== undefined },
  )
  const { fields, errors, change } = form
  // A category cannot be its own parent, so category 5 does not find itself in the list. A new one
  // has no id and filters nothing out.
  const parents = categoriasParent
    .filter(({ id }) => id !== categoria?.id)
    .map(({ id, nombre }) => ({ value: String(id), label: nombre }))
  return (
    <RecordForm
      form={form}
      record={categoria}
      routes="inventario.categorias"
      icon={<FolderTree />}
      title="Nueva Categoría"
      subtitle={{
        create: 'Crear una nueva categoría de inventario',
        edit: 'Modificar categoría de inventario',
      }}
      card="Información de la Categoría"
      submitText="Crear Categoría"
      examples={{ nombre: 'Ej: Electrónica', codigo: 'Ej: ELEC' }}
      notes={{ label: 'Descripción', placeholder: 'Descripción de la categoría...' }}
      active="Categoría activa"
    >
      <Field label="Categoría Padre" error={errors.parent_id}>
        <NativeSelect
          value={fields.parent_id || ROOT}
          options={[{ value: ROOT, label: 'Sin padre (raíz)' }, ...withHeld(parents, fields.parent_id, '')]}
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
    </RecordForm>
  )
}
