/*
 * Holds the form for creating and editing a service category. Whether `category` is given decides
 * everything that differs: the initial values, the edit flag, and a PUT to the record or a POST to
 * the collection. `useWriteForm` owns the values, errors, draft and busy state, and each control
 * reads from `fields` and writes back through `change`.
 */
import { Head } from '@inertiajs/react'
import type { ServiceCategoryRecord } from '@/fieldservice/model/catalogue'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Checkbox } from '@/ui/Checkbox'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/**
 * A category that can be picked as the parent; its id becomes the option's value as text.
 */
export type ParentChoice = { id: number; nombre: string }

type CategoryFormProps = {
  title: string
  cardTitle: string
  submitText: string
  /**
   * Left out when creating. Its presence alone switches the form to editing.
   */
  category?: ServiceCategoryRecord
  parents: ParentChoice[]
}

export function CategoryForm({ title, cardTitle, submitText, category, parents }: CategoryFormProps) {
  const empresa = useTenantId()
  const list = route('fieldservice.categorias.index', empresa)
  // `||` replaces null, empty text and 0, so an `orden` of 0 opens as 1. `activo` uses `??`
  // because `||` would turn a stored `false` back into `true`.
  const form = useWriteForm<{ [field: string]: string | number | boolean }>(
    {
      nombre: category?.nombre || '',
      descripcion: category?.descripcion || '',
      categoria_padre_id: category?.categoria_padre_id || '',
      color: category?.color || '#3B82F6',
      icono: category?.icono || '🔧',
      orden: category?.orden || 1,
      activo: category?.activo ?? true,
    },
    { isEdit: category !== undefined },
  )
  const { fields, errors, change } = form
  // Inputs and option values are strings, while the fields may hold numbers or booleans. A parent
  // id of 7 becomes "7" and so matches its option; an empty string matches "Sin categoría padre".
  // The name must be one of the initial fields, or the text would read "undefined".
  const text = (name: string) => String(fields[name])
  // The title under `queuedAs` is built from the name at the moment of sending, so it carries what
  // was just typed, for example "Nueva categoría Climatización".
  const send = () =>
    category
      ? form.send('PUT', route('fieldservice.categorias.update', { empresa, categoria: category.id }), {
          queuedAs: { title: `Categoría ${text('nombre')}` },
        })
      : form.send('POST', route('fieldservice.categorias.store', empresa), {
          queuedAs: { title: `Nueva categoría ${text('nombre')}` },
        })
  return (
    <AppLayout header={<PageHeader title={title} backHref={list} backLabel="Volver a Categorías" />}>
      <Head title={title} />
      <FormCard
        draft={form.draft}
        waiting={form.waiting}
        title={cardTitle}
        browserChecks
        reportsInput
        onSubmit={() => void send()}
        footer={
          <SubmitBar cancelHref={list} submitText={submitText} busyText="Guardando..." busy={form.busy} />
        }
      >
        <Field label="Nombre *" error={errors.nombre}>
          <Input required value={text('nombre')} onChange={event => change({ nombre: event.target.value })} />
        </Field>
        <Field label="Categoría Padre" error={errors.categoria_padre_id}>
          <NativeSelect
            value={text('categoria_padre_id')}
            options={[
              { value: '', label: 'Sin categoría padre' },
              ...parents.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
            ]}
            onChange={event => change({ categoria_padre_id: event.target.value })}
          />
        </Field>
        <Field label="Descripción">
          <Textarea
            rows={3}
            value={text('descripcion')}
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
        <ColorField label="Color" value={text('color')} onChange={color => change({ color })} />
        <Field label="Icono (emoji o FontAwesome)" error={errors.icono}>
          <Input
            placeholder="🔧 o fa fa-wrench"
            value={text('icono')}
            onChange={event => change({ icono: event.target.value })}
          />
        </Field>
        <Field label="Orden *" error={errors.orden}>
          <Input
            type="number"
            required
            min={1}
            value={text('orden')}
            onChange={event => {
              // Keeps the order a whole number: "12" is stored as 12. An emptied box parses to
              // NaN, which is stored as an empty string so that the user can clear the field and
              // type again instead of seeing "NaN".
              const orden = Number.parseInt(event.target.value, 10)
              change({ orden: Number.isNaN(orden) ? '' : orden })
            }}
          />
        </Field>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
        <label className="flex items-center gap-2 self-start max-phone:min-h-11">
          <Checkbox checked={Boolean(fields.activo)} onCheckedChange={activo => change({ activo })} />
          Activa
        </label>
      </FormCard>
    </AppLayout>
  )
}
