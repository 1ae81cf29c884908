import type { CategoriaInventario } from '@/finance/model/products'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type CategoryDialogProps = { onClose: () => void; onCreated: (category: CategoriaInventario) => void }

/** A category that was missing, made without leaving the product. */
export function CategoryDialog({ onClose, onCreated }: CategoryDialogProps) {
  const { fields, errors, change, sendJson, busy } = useWriteForm({
    nombre: '',
    descripcion: '',
    color: '#3B82F6',
  })
  const submit = async () => {
    if (!fields.nombre.trim()) {
      appToast.error('El nombre de la categoría es obligatorio')
      return
    }
    const outcome = await sendJson<CategoriaInventario>(
      'POST',
      route('finanzas.productos.categorias.store'),
      {
        success: 'Categoría creada exitosamente',
      },
    )
    if (outcome.kind !== 'recorded') return
    onCreated(outcome.data)
    onClose()
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Nueva Categoría"
      submitText="Crear Categoría"
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <ColorField
        label="Color"
        value={fields.color}
        onChange={color => change({ color })}
        error={errors.color}
      />
    </FormDialog>
  )
}
