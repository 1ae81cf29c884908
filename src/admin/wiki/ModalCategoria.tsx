/*
 * The dialog that writes a wiki category, new or existing. The fields live in `useWriteForm`,
 * `useSaving` decides between creating and updating, and `WritingDialog` ties the two to the
 * inputs. They go out as they are, except for a blank icon, which is replaced on the way.
 */
import type { WikiCategory } from '@/admin/model/wiki'
import { useSaving } from '@/admin/useSaving'
import { WritingDialog } from '@/admin/WritingDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, Textarea } from '@/ui/Field'
import { OutsideLink } from '@/ui/OutsideLink'
import { SwitchField } from '@/ui/Switch'

/**
 * `categoria` is null for a new one, and that alone decides the texts, the starting values and
 * whether there is an update target.
 */
type ModalCategoriaProps = { categoria: WikiCategory | null; onClose: () => void }

export function ModalCategoria({ categoria, onClose }: ModalCategoriaProps) {
  // Missing values start as empty text or 0, so no input begins uncontrolled; a new category
  // starts active. `of` names the record the form belongs to, with 'new' standing in for the id
  // that doesn't exist yet.
  const form = useWriteForm(
    () => ({
      nombre: categoria?.nombre ?? '',
      descripcion: categoria?.descripcion ?? '',
      icono: categoria?.icono ?? '',
      orden: categoria?.orden ?? 0,
      activo: categoria?.activo ?? true,
    }),
    { of: categoria?.id ?? 'new', isEdit: categoria !== null },
  )
  // `change` takes just the edited field. For `orden` it gets a parsed number, where a cleared
  // input counts as 0.
  const { fields, errors, change, busy } = form
  // Without a category there is no `update`, and `useSaving` then sends a POST to `create`.
  // `create` is needed when editing too, for a category that was deleted in the meantime.
  const saving = useSaving(form, {
    create: {
      url: route('wiki.categorias.store'),
      success: 'Categoría creada',
      failed: 'Error al crear categoría',
    },
    update: categoria
      ? {
          url: route('wiki.categorias.update', categoria.id),
          success: 'Categoría actualizada',
          failed: 'Error al actualizar categoría',
        }
      : undefined,
    // An icon of nothing but spaces counts as blank and goes out as 📚, while any other is sent
    // just as typed. The replacement is made only in what is sent: the input itself stays blank,
    // with the same emoji showing as its placeholder.
    data: typed => ({ ...typed, icono: typed.icono.trim() ? typed.icono : '📚' }),
  })
  // No upload state is passed, as this dialog has no rich text editor. The icon's `maxLength`
  // counts UTF-16 units, not visible signs: 📚 alone takes up both.
  return (
    <WritingDialog
      title={categoria ? 'Editar Categoría' : 'Nueva Categoría'}
      submitText={categoria ? 'Actualizar' : 'Crear'}
      form={form}
      busy={busy}
      saving={saving}
      onClose={onClose}
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          placeholder="Nombre de la categoría"
          value={fields.nombre}
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={3}
          placeholder="Descripción breve de la categoría"
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <Field
        label="Icono (emoji)"
        error={errors.icono}
        hint={
          <>
            Puedes copiar emojis desde <OutsideLink address="https://emojipedia.org">Emojipedia</OutsideLink>
          </>
        }
      >
        <Input
          maxLength={2}
          placeholder="📚 (solo un emoji)"
          value={fields.icono}
          onChange={event => change({ icono: event.target.value })}
        />
      </Field>
      <Field label="Orden" error={errors.orden} hint="Las categorías se ordenan de menor a mayor">
        <Input
          type="number"
          placeholder="0"
          value={fields.orden}
          onChange={event => change({ orden: Number.parseInt(event.target.value, 10) || 0 })}
        />
      </Field>
      <SwitchField
        label="Categoría activa"
        checked={fields.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </WritingDialog>
  )
}
