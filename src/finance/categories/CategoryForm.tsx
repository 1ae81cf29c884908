/*
 * Shows and saves an expense category, both new and existing. The presence of categoria decides
 * everything that differs: the title, the button text, and whether submit sends a PUT or a POST.
 * useWriteForm holds the values, and each input passes its own changed key to change. The custom
 * fields are one of those values, so edits made in FieldDefinitions stay in the form until the
 * whole category is submitted.
 */
import { Head } from '@inertiajs/react'
import { USUAL_ICON } from '@/finance/categories/CategoryIcon'
import { FieldDefinitions } from '@/finance/categories/FieldDefinitions'
import type { CampoAdicional, CategoriaGasto } from '@/finance/model/categories'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { ColorField } from '@/ui/ColorField'
import { Field, Input, Textarea } from '@/ui/Field'
import { EmojiPicker } from '@/ui/pickers/EmojiPicker'
import { SwitchField } from '@/ui/Switch'

type CategoryFormProps = {
  /**
   * Left out for a new category; when given, its id goes into the update route.
   */
  categoria?: CategoriaGasto
  /** Fields under which expenses hold values. */
  camposEnUso?: string[]
}

/**
 * Turns a category, or none, into a full set of form values, so that the inputs get no undefined.
 * Colour uses || where the others use ??, because an empty string must also fall back to the blue.
 * With activa, ?? matters: a stored false stays false, and only a missing value becomes true.
 */
const fieldsOf = (category?: CategoriaGasto) => ({
  nombre: category?.nombre ?? '',
  codigo: category?.codigo ?? '',
  descripcion: category?.descripcion ?? '',
  color: category?.color || '#3B82F6',
  icono: category?.icono ?? '',
  activa: category?.activa ?? true,
  campos_adicionales: (category?.campos_adicionales ?? []) as (CampoAdicional & Record<string, never>)[],
})

/** One form for both pages. */
export function CategoryForm({ categoria, camposEnUso = [] }: CategoryFormProps) {
  // The initial values are passed as a function, together with the id of the category being
  // edited, which is undefined for a new one.
  const form = useWriteForm(() => fieldsOf(categoria), { of: categoria?.id, isEdit: categoria !== undefined })
  // The keys of errors match those of fields, which is how each input finds its message. An empty
  // icono stays empty here: the picker merely displays USUAL_ICON in its place until the user
  // picks one.
  const { fields, errors, change, send, busy } = form
  // Serves both the back action and the cancel link.
  const list = route('finanzas.categorias.index')
  const title = categoria ? `Editar Categoría: ${categoria.nombre}` : 'Nueva Categoría'
  // The id travels in the URL of the PUT and is not among the form values.
  const submit = () =>
    categoria
      ? send('PUT', route('finanzas.categorias.update', categoria.id))
      : send('POST', route('finanzas.categorias.store'))
  return (
    <AppLayout header={<PageHeader title={title} actions={[backAction(list)]} />}>
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={categoria ? 'Guardar Cambios' : 'Crear Categoría'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <Card title="Categoría" className="grid gap-4 phone:grid-cols-2">
          <Field label="Nombre" required error={errors.nombre}>
            <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
          </Field>
          <Field label="Código" required error={errors.codigo}>
            <Input
              className="font-mono uppercase"
              value={fields.codigo}
              placeholder="VIAJES"
              onChange={event => change({ codigo: event.target.value })}
            />
          </Field>
          <Field label="Icono" error={errors.icono}>
            <EmojiPicker
              value={fields.icono || USUAL_ICON}
              onChange={icono => change({ icono })}
              className="self-start"
            />
          </Field>
          <ColorField
            label="Color"
            value={fields.color}
            onChange={color => change({ color })}
            error={errors.color}
          />
          <Field label="Descripción" error={errors.descripcion} className="col-span-full">
            <Textarea
              rows={2}
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
          <SwitchField
            label="Activa"
            description="Las inactivas no se ofrecen para gastos nuevos."
            checked={fields.activa}
            onCheckedChange={activa => change({ activa })}
          />
        </Card>
        <Card title="Campos personalizados">
          <FieldDefinitions
            fields={fields.campos_adicionales}
            onChange={next => change({ campos_adicionales: next as (typeof fields)['campos_adicionales'] })}
            fixed={camposEnUso}
            error={errors.campos_adicionales}
          />
        </Card>
      </FormCard>
    </AppLayout>
  )
}
