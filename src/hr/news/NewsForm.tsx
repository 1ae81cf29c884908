/*
 * Writes a news item, new or existing, in one form. The presence of noticia decides title, button
 * text, request method and address. Fields start from fieldsOf, live in useWriteForm and are
 * altered through its change function; errors come from the same hook, under the names of the
 * fields. Pictures inside the rich text take another path: storePicture uploads them by a request
 * of their own and returns their address, while the cover picture waits as a File among the
 * fields.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { Newspaper } from 'lucide-react'
import { useState } from 'react'
import { NEWS_COLOURS, NEWS_KINDS, NEWS_PRIORITIES, type NewsItemRecord, newsKind } from '@/hr/model/news'
import { TINTS } from '@/hr/model/tints'
import { call } from '@/lib/http'
import { AppLayout } from '@/shell/AppLayout'
import { PhotoField } from '@/shell/files/PhotoField'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { RichText } from '@/ui/RichText'
import { SwitchField } from '@/ui/Switch'

/**
 * Turns a record into values that inputs can hold, so null and undefined become empty texts or
 * defaults. A new item starts as published, with normal priority. Because ?? is used, a stored
 * false in activo stays false, and opening and saving a draft doesn't publish it. Dates are cut to
 * what the inputs accept: 2025-03-07T09:30:00 becomes 2025-03-07T09:30 for publication, and ten
 * characters remain for the expiry. The cover starts as null even when one is stored; PhotoField
 * gets the stored one separately.
 */
const fieldsOf = (item?: NewsItemRecord) => ({
  titulo: item?.titulo ?? '',
  resumen: item?.resumen ?? '',
  contenido: item?.contenido ?? '',
  tipo: item?.tipo ?? 'noticia',
  color: item?.color ?? 'blue',
  prioridad: item?.prioridad ?? 'normal',
  categoria: item?.categoria ?? '',
  imagen_destacada: null as File | null,
  destacado: item?.destacado ?? false,
  activo: item?.activo ?? true,
  fecha_publicacion: item?.fecha_publicacion?.slice(0, 16) ?? '',
  fecha_expiracion: item?.fecha_expiracion?.slice(0, 10) ?? '',
})

/**
 * Uploader for pictures within the text, handed to RichText. It resolves to the address that the
 * server answers with; if the call rejects, nothing is caught here and the rejection reaches
 * RichText.
 */
async function storePicture(picture: File): Promise<string> {
  const body = new FormData()
  body.append('imagen', picture, picture.name)
  return (await call<{ url: string }>('POST', route('rrhh.noticias.imagen'), { body })).url
}

/**
 * Choosing a kind also sets the colour of that kind, so a colour picked earlier is replaced; one
 * picked afterwards stays. The colour buttons carry type="button" because a button inside a form
 * submits it by default.
 */
export function NewsForm({ noticia }: { noticia?: NewsItemRecord }) {
  // Keep isEdit in step with the test in submit: both ask whether a noticia was given.
  const form = useWriteForm(() => fieldsOf(noticia), { isEdit: noticia !== undefined })
  const { fields, errors, change, send } = form
  // Set by RichText through onUploading; the submit button is disabled while it is true, since the
  // text could otherwise be sent without the picture's address.
  const [uploading, setUploading] = useState(false)
  const list = route('rrhh.noticias.index')
  const title = noticia ? 'Editar Noticia' : 'Nueva Noticia'
  // An existing item goes by PUT to the address with its id, a new one by POST to the store route.
  // The fields aren't passed, because send belongs to the same form that holds them.
  const submit = () =>
    noticia
      ? send('PUT', route('rrhh.noticias.update', noticia.id))
      : send('POST', route('rrhh.noticias.store'))
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={noticia?.titulo}
          icon={<Newspaper />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={`${title} - RRHH`} />
      <FormCard
        waiting={form.waiting}
        title="Información de la Noticia"
        draft={form.draft}
        onSubmit={() => void submit()}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={noticia ? 'Guardar Cambios' : 'Publicar Noticia'}
            busy={form.busy}
            disabled={uploading}
          />
        }
      >
        <Field label="Título" required error={errors.titulo}>
          <Input value={fields.titulo} onChange={event => change({ titulo: event.target.value })} />
        </Field>
        <Field label="Tipo" required error={errors.tipo} hint={newsKind(fields.tipo).description}>
          <NativeSelect
            value={fields.tipo}
            onChange={({ target: { value } }) => change({ tipo: value, color: newsKind(value).color })}
            options={Object.entries(NEWS_KINDS).map(([value, { label }]) => ({ value, label }))}
          />
        </Field>
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Prioridad" error={errors.prioridad}>
            <NativeSelect
              value={fields.prioridad}
              onChange={event => change({ prioridad: event.target.value })}
              options={Object.entries(NEWS_PRIORITIES).map(([value, { label }]) => ({ value, label }))}
            />
          </Field>
          <Field label="Categoría" error={errors.categoria}>
            <Input
              value={fields.categoria}
              placeholder="Ej: Beneficios, Seguridad"
              onChange={event => change({ categoria: event.target.value })}
            />
          </Field>
        </div>
        <Field label="Color" error={errors.color}>
          <div className="flex flex-wrap gap-1.5">
            {Object.entries(NEWS_COLOURS).map(([value, { label, tint }]) => (
              <button
                key={value}
                type="button"
                aria-pressed={fields.color === value}
                onClick={() => change({ color: value })}
                className={clsx(
                  'min-h-9 rounded-md border-2 px-3 font-medium text-sm',
                  TINTS[tint],
                  fields.color === value ? 'border-current' : 'border-transparent',
                )}
              >
                {label}
              </button>
            ))}
          </div>
        </Field>
        <Field label="Resumen" error={errors.resumen} hint="Se lee en la lista y al comienzo de la noticia.">
          <Textarea
            rows={2}
            value={fields.resumen}
            onChange={event => change({ resumen: event.target.value })}
          />
        </Field>
        <Field label="Contenido" required error={errors.contenido}>
          <RichText
            label="Contenido"
            value={fields.contenido}
            onChange={contenido => change({ contenido })}
            upload={storePicture}
            onUploading={setUploading}
          />
        </Field>
        <PhotoField
          label="Imagen destacada"
          value={fields.imagen_destacada}
          stored={noticia?.imagen_destacada}
          maxMB={10}
          error={errors.imagen_destacada}
          onChange={imagen_destacada => change({ imagen_destacada })}
        />
        <div className="grid gap-4 phone:grid-cols-2">
          <Field
            label="Fecha de publicación"
            error={errors.fecha_publicacion}
            hint="Vacía: se publica al guardar."
          >
            <Input
              type="datetime-local"
              value={fields.fecha_publicacion}
              onChange={event => change({ fecha_publicacion: event.target.value })}
            />
          </Field>
          <Field label="Fecha de expiración" error={errors.fecha_expiracion}>
            <Input
              type="date"
              value={fields.fecha_expiracion}
              onChange={event => change({ fecha_expiracion: event.target.value })}
            />
          </Field>
        </div>
        <SwitchField
          label="Publicada"
          description="Apagado, queda como borrador y solo la ven quienes editan."
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
        <SwitchField
          label="Destacada"
          checked={fields.destacado}
          onCheckedChange={destacado => change({ destacado })}
        />
      </FormCard>
    </AppLayout>
  )
}
