/*
 * A dialog that edits the category it is given, or creates one when it is given none; that one
 * distinction picks the starting values, the request and the texts. useWriteForm keeps the fields,
 * their errors and the busy flag. The controls change one field at a time, save sends the form,
 * and the dialog asks to be closed once the write counts as done.
 */
import clsx from 'clsx'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { CATEGORY_COLOURS, CATEGORY_ICONS, type SupportCategory } from '@/support/model/categories'
import { Field, Input, Textarea } from '@/ui/Field'

/**
 * The dialog has no open state of its own: it is open for as long as it is rendered, and onClose
 * has to make the parent stop rendering it.
 */
type CategoryDialogProps = { category?: SupportCategory; onClose: () => void }

export function CategoryDialog({ category, onClose }: CategoryDialogProps) {
  // An empty description and an orden of 0 are real values, which ?? keeps. For the icon and the
  // colour || replaces an empty string as well, so neither starts out empty: a stored icono of ""
  // becomes "tag", whereas an orden of 0 stays 0.
  const form = useWriteForm(
    () => ({
      nombre: category?.nombre ?? '',
      descripcion: category?.descripcion ?? '',
      icono: category?.icono || 'tag',
      color: category?.color || '#3B82F6',
      orden: category?.orden ?? 0,
    }),
    { of: category?.id, isEdit: category !== undefined },
  )
  const { fields, errors, change } = form
  const save = async () => {
    // An existing category is written to its own address with PUT, a new one is posted to the
    // address without an id.
    const outcome = category
      ? await form.send('PUT', route('soporte.admin.categorias.update', category.id))
      : await form.send('POST', route('soporte.admin.categorias.store'))
    // With any other outcome the dialog stays open and keeps what was typed, so the user can
    // correct it and submit again.
    if (isDone(outcome)) onClose()
  }
  // The icon and colour choices are buttons of type button, since a plain button inside a form
  // would submit it; aria-pressed tells screen readers which one is chosen, as the highlighting
  // can't. The order is kept as a number and not as text: "12" becomes 12, and a cleared field
  // parses to NaN and becomes 0. Errors are shown for the name, the description and the order.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={category ? 'Editar Categoría' : 'Nueva Categoría'}
      description={
        category
          ? 'Modifica los datos de la categoría.'
          : 'Crea una nueva categoría para organizar los tickets.'
      }
      submitText="Guardar"
      busy={form.busy}
      onSubmit={save}
    >
      <Field label="Nombre *" error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <fieldset>
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Icono</legend>
        <div className="flex flex-wrap gap-1.5">
          {Object.entries(CATEGORY_ICONS).map(([key, symbol]) => (
            <button
              key={key}
              type="button"
              aria-label={key}
              aria-pressed={fields.icono === key}
              onClick={() => change({ icono: key })}
              className={clsx(
                'flex size-10 items-center justify-center rounded-sm border text-lg',
                fields.icono === key ? 'border-primary bg-primary-soft' : 'border-border hover:bg-muted',
              )}
            >
              {symbol}
            </button>
          ))}
        </div>
      </fieldset>
      <fieldset>
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Color</legend>
        <div className="flex flex-wrap gap-2">
          {CATEGORY_COLOURS.map(colour => (
            <button
              key={colour}
              type="button"
              aria-label={`Color ${colour}`}
              aria-pressed={fields.color === colour}
              onClick={() => change({ color: colour })}
              className={clsx(
                'size-8 rounded-full transition-transform max-phone:size-10',
                fields.color === colour && 'scale-110 ring-2 ring-foreground ring-offset-2 ring-offset-card',
              )}
              style={{ backgroundColor: colour }}
            />
          ))}
        </div>
      </fieldset>
      <Field label="Orden" error={errors.orden}>
        <Input
          type="number"
          min={0}
          value={fields.orden}
          onChange={event => change({ orden: Number.parseInt(event.target.value, 10) || 0 })}
        />
      </Field>
    </FormDialog>
  )
}
