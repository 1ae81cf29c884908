/*
 * The dialog that writes a wiki article, new or existing. `useWriteForm` holds the fields in the
 * shape the inputs need, `useSaving` chooses between creating and updating, and `WritingDialog`
 * gets both and frames the inputs. Category and tags are text while being edited and are turned
 * into a number and a list only as the form is sent.
 */
import { useState } from 'react'
import type { WikiArticle, WikiCategory } from '@/admin/model/wiki'
import { useSaving } from '@/admin/useSaving'
import { WritingDialog } from '@/admin/WritingDialog'
import { ARTICLE_MENUS, ARTICLE_TOOLS, uploadImage } from '@/admin/wiki/writingTools'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { RichText } from '@/ui/RichText'
import { SwitchField } from '@/ui/Switch'

type ModalArticuloProps = {
  /**
   * Null for a new article. An existing one must come with its `contenido`: without it the editor
   * would open empty, and saving would send that emptiness.
   */
  articulo: WikiArticle | null
  /**
   * They fill the category choice, and the articles they carry become the editor's ready links.
   */
  categorias: WikiCategory[]
  onClose: () => void
}

/**
 * Splits at the commas and drops blanks: for "red, , vpn," the pieces are "red", "", "vpn" and "",
 * and each empty one becomes an empty array that `flatMap` flattens away. Repeated tags are kept.
 */
const tagsIn = (text: string) => text.split(',').flatMap(tag => tag.trim() || [])

export function ModalArticulo({ articulo, categorias, onClose }: ModalArticuloProps) {
  // Null and missing values become empty text, zero or a switch position, so the inputs are
  // controlled from the start. A new article begins active and not highlighted. `categoria_id` is
  // text because a select's value is text, and the tags are joined with commas, which `tagsIn`
  // undoes.
  const form = useWriteForm(
    () => ({
      titulo: articulo?.titulo ?? '',
      categoria_id: String(articulo?.categoria_id ?? ''),
      orden: articulo?.orden ?? 0,
      resumen: articulo?.resumen ?? '',
      tags: articulo?.tags?.join(', ') ?? '',
      contenido: articulo?.contenido ?? '',
      destacado: articulo?.destacado ?? false,
      activo: articulo?.activo ?? true,
    }),
    { of: articulo?.id ?? 'new', isEdit: articulo !== null, changedAt: articulo?.updated_at },
  )
  // Each input passes `change` only the field it edits. The order is parsed as it is typed, so
  // `orden` stays a number: "12" gives 12, and a cleared input gives NaN, which `|| 0` turns into
  // 0.
  const { fields, errors, change, busy } = form
  // Set by the editor and passed on to the dialog, which thereby knows of an image still on its
  // way.
  const [isUploading, setUploading] = useState(false)
  // `create` is given even when editing: if the article turns out to have been deleted,
  // `useSaving` needs it for the next press.
  const saving = useSaving(form, {
    create: {
      url: route('wiki.articulos.store'),
      success: 'Artículo creado',
      failed: 'Error al crear artículo',
    },
    update: articulo
      ? {
          url: route('wiki.articulos.update', articulo.id),
          success: 'Artículo actualizado',
          failed: 'Error al actualizar artículo',
        }
      : undefined,
    // Brings the fields into the shape that is sent. "3" becomes 3, but an unchosen category stays
    // an empty text: the `&&` stops there, where `Number('')` would give 0 and pass for an id. The
    // fields in the form aren't touched, so the inputs keep their text after a refused save.
    data: typed => ({
      ...typed,
      categoria_id: typed.categoria_id && Number(typed.categoria_id),
      tags: tagsIn(typed.tags),
    }),
  })
  // One flat list over all categories, such as "Redes - Configurar el router". A category that
  // came without its articles adds nothing. `new URL` completes the address against the current
  // page, so a link in the text is absolute whatever form `route` returns.
  const links = categorias.flatMap(({ nombre, articulos = [] }) =>
    articulos.map(({ titulo, slug }) => ({
      label: `${nombre} - ${titulo}`,
      href: new URL(route('wiki.articulo', slug), location.href).href,
    })),
  )
  // The title, the description and the button's text follow `articulo`, so they keep speaking of
  // editing even after `useSaving` has switched to creating.
  return (
    <WritingDialog
      title={articulo ? 'Editar Artículo' : 'Nuevo Artículo'}
      description={
        articulo
          ? 'Modifica los campos del artículo y guarda los cambios.'
          : 'Completa los campos para crear un nuevo artículo en la Wiki.'
      }
      submitText={articulo ? 'Actualizar' : 'Crear'}
      form={form}
      busy={busy}
      saving={saving}
      isUploading={isUploading}
      onClose={onClose}
    >
      <Field label="Título" required error={errors.titulo}>
        <Input
          placeholder="Título del artículo"
          value={fields.titulo}
          onChange={event => change({ titulo: event.target.value })}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Categoría" required error={errors.categoria_id}>
          <NativeSelect
            value={fields.categoria_id}
            placeholder="Selecciona una categoría"
            options={categorias.map(({ id, icono, nombre }) => ({ value: id, label: `${icono} ${nombre}` }))}
            onChange={event => change({ categoria_id: event.target.value })}
          />
        </Field>
        <Field label="Orden" error={errors.orden}>
          <Input
            type="number"
            placeholder="0"
            value={fields.orden}
            onChange={event => change({ orden: Number.parseInt(event.target.value, 10) || 0 })}
          />
        </Field>
      </div>
      <Field label="Resumen" error={errors.resumen}>
        <Textarea
          rows={2}
          placeholder="Resumen breve del artículo"
          value={fields.resumen}
          onChange={event => change({ resumen: event.target.value })}
        />
      </Field>
      <Field label="Tags" error={errors.tags} hint="Separa los tags con comas">
        <Input
          placeholder="tag1, tag2, tag3"
          value={fields.tags}
          onChange={event => change({ tags: event.target.value })}
        />
      </Field>
      <Field label="Contenido" required error={errors.contenido}>
        <RichText
          label="Contenido"
          height={500}
          counts
          tools={ARTICLE_TOOLS}
          menus={ARTICLE_MENUS}
          links={links}
          value={fields.contenido}
          onChange={contenido => change({ contenido })}
          upload={uploadImage}
          onUploading={setUploading}
        />
      </Field>
      <SwitchField
        label="Artículo destacado"
        checked={fields.destacado}
        onCheckedChange={destacado => change({ destacado })}
      />
      <SwitchField
        label="Artículo activo"
        checked={fields.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </WritingDialog>
  )
}
