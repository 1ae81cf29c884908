/*
 * Holds the one form that both creates and edits a useful link. Whether `link` is given decides
 * everything that differs: the titles, the button's text, the method and address of the request,
 * the placeholders, and the switch for `activo`, which only an edit shows. What is typed lives in
 * `useWriteForm`; each input reads from `fields` and hands its change back through `change`, and
 * errors return under the same field names.
 */
import { Head } from '@inertiajs/react'
import { Link as LinkIcon } from 'lucide-react'
import { useId } from 'react'
import type { UsefulLinkRecord } from '@/hr/model/links'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * Starting values, with every text turned into a string so that the inputs stay controlled.
 * `orden` is text as well, since that is what an input gives back: a missing one starts as '0'.
 * `??` replaces only null and undefined, so a link with `activo: false` stays off. `icono` has no
 * input here but is carried along with the other fields.
 */
const fieldsOf = (link?: UsefulLinkRecord) => ({
  titulo: link?.titulo ?? '',
  descripcion: link?.descripcion ?? '',
  url: link?.url ?? '',
  categoria: link?.categoria ?? '',
  icono: link?.icono ?? '',
  orden: String(link?.orden ?? 0),
  activo: link?.activo ?? true,
})

export function LinkForm({ link, categorias = [] }: { link?: UsefulLinkRecord; categorias?: string[] }) {
  const form = useWriteForm(() => fieldsOf(link), { isEdit: link !== undefined })
  const { fields, errors, change, send, busy, waiting } = form
  // Ties the category input to its `datalist`. These are suggestions only: a category that isn't
  // among them can still be typed.
  const suggestions = useId()
  const list = route('rrhh.links.index')
  const title = link ? 'Editar Link' : 'Nuevo Link'
  // An edit needs the id in its address, a new link has none yet.
  const submit = () =>
    link ? send('PUT', route('rrhh.links.update', link.id)) : send('POST', route('rrhh.links.store'))
  return (
    <AppLayout
      header={
        <PageHeader title={title} subtitle={link?.titulo} icon={<LinkIcon />} actions={[backAction(list)]} />
      }
    >
      <Head title={`${title} - RRHH`} />
      <FormCard
        draft={form.draft}
        waiting={waiting}
        title="Información del Link"
        // The browser says at once what is no address.
        browserChecks
        onSubmit={() => void submit()}
        footer={<SubmitBar cancelHref={list} submitText={link ? 'Actualizar' : 'Crear Link'} busy={busy} />}
      >
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Título" required error={errors.titulo} className="phone:col-span-2">
            <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
          </Field>
          <Field label="URL" required error={errors.url} className="phone:col-span-2">
            <Input
              type="url"
              placeholder="https://"
              value={fields.url}
              onChange={event => change({ url: event.target.value })}
            />
          </Field>
          <Field label="Categoría" required={!link} error={errors.categoria}>
            <Input
              list={suggestions}
              value={fields.categoria}
              placeholder={link ? undefined : 'Ej: Herramientas, Recursos, Sistemas'}
              onChange={event => change({ categoria: event.target.value })}
            />
            <datalist id={suggestions}>
              {categorias.map(name => (
                <option key={name} value={name} />
              ))}
            </datalist>
          </Field>
          <Field label="Orden" error={errors.orden}>
            <Input
              type="number"
              min={0}
              value={fields.orden}
              onChange={event => change({ orden: event.target.value })}
            />
          </Field>
          <Field label="Descripción" error={errors.descripcion} className="phone:col-span-2">
            <Textarea
              rows={2}
              placeholder={link ? undefined : 'Breve descripción del recurso'}
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
        </div>
        {link && (
          <SwitchField
            label="Activo"
            checked={fields.activo}
            onCheckedChange={activo => change({ activo })}
          />
        )}
      </FormCard>
    </AppLayout>
  )
}
