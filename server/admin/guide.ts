/*
 * Serves the user guide and lets super administrators edit it. Readers get the active sections
 * only, with the slug as their id, while the administration page gets all of them with the person
 * who last saved each. Both writing routes pass through sent(), which validates the form and hands
 * the content to written() for cleaning, and then record the current user as author.
 */
import { type DocContentBlock, type DocSection, SECTION_ICON_NAMES } from '@/admin/model/guide'
import type { Saved } from '../core/records'
import { invalid } from '../core/refusals'
import { back, page } from '../core/replies'
import { del, get, post, put } from '../core/routes'
import { personOf } from '../core/staff'
import {
  flag,
  integer,
  list,
  matches,
  max,
  oneOf,
  optional,
  required,
  unique,
  validate,
} from '../core/validation'
import { MAY } from './permissions'
import { guideSections } from './records'
import { stillThere } from './stillThere'
import { isSuperAdmin, superAdmin } from './superAdmin'

/**
 * Sections with the same order number fall back to the id, which keeps their sequence stable.
 * toSorted returns a new array, so the one from all() is not rearranged.
 */
const inOrder = () => guideSections.all().toSorted((a, b) => a.orden - b.orden || a.id - b.id)

const one = { path: '/documentacion/secciones/{seccion}', guard: superAdmin }

/** Blocks without a word are dropped. */
function written(blocks: readonly unknown[]): DocContentBlock[] {
  // Anything but a string counts as empty. The limit is measured after trimming, so surrounding
  // blanks do not use it up.
  const text = (value: unknown) => {
    const words = typeof value === 'string' ? value.trim() : ''
    if (words.length > 10_000)
      throw invalid({
        contenido: 'Un texto puede tener hasta 10.000 caracteres: repártelo en varios bloques.',
      })
    return words
  }
  // Returning an empty array from flatMap is what removes a block; a null entry is read as an
  // object without keys.
  return blocks.flatMap(sent => {
    const { subtitulo, texto, lista } = (sent ?? {}) as Record<string, unknown>
    // A list that is not an array counts as empty, and blank items go before the limit of 200 is
    // checked.
    const items = (Array.isArray(lista) ? lista : []).map(text).filter(Boolean)
    if (items.length > 200) throw invalid({ contenido: 'Una lista puede tener hasta 200 puntos.' })
    // Only keys with content survive: a blank subtitle, the text 'Hola' and an empty list leave a
    // block with nothing but texto.
    const block = {
      ...(text(subtitulo) && { subtitulo: text(subtitulo) }),
      ...(text(texto) && { texto: text(texto) }),
      ...(items.length && { lista: items }),
    }
    return Object.keys(block).length ? [block] : []
  })
}

/**
 * Turns the form into a complete set of fields. Optional ones that are missing get a default, so
 * on an update they overwrite the old value: no order becomes 0, no icon becomes null and no
 * content an empty list.
 */
function sent(record?: { id: number }) {
  const { contenido, icono, ...fields } = validate(
    {
      titulo: [required, max(200)],
      slug: [required, max(100), matches(/^[a-z0-9-]+$/), unique(guideSections, 'slug')],
      descripcion: [optional, max(1000)],
      icono: [optional, oneOf(...SECTION_ICON_NAMES)],
      orden: [optional, integer],
      activo: [flag],
      contenido: [optional, list, max(200)],
    },
    { labels: { titulo: 'título', descripcion: 'descripción', slug: 'clave' }, record },
  )
  return {
    ...fields,
    descripcion: fields.descripcion ?? '',
    orden: fields.orden ?? 0,
    activo: fields.activo === true,
    icono: icono ?? null,
    contenido: written(contenido ?? []),
  }
}

export default [
  get('documentacion.index', { permission: MAY.readGuide }, ({ user }) =>
    page('admin/guide/DocumentacionIndex', {
      secciones: inOrder()
        .filter(({ activo }) => activo)
        .map(({ slug, titulo, descripcion, icono, contenido }) => ({
          id: slug,
          titulo,
          descripcion,
          icono,
          contenido,
        })),
      puedeEditar: isSuperAdmin(user),
      correoSoporte: process.env.SUPPORT_EMAIL || 'soporte@velora.test',
    }),
  ),
  get('documentacion.admin', { path: '/documentacion/admin', guard: superAdmin }, () =>
    page('admin/guide/DocumentacionAdmin', {
      secciones: inOrder().map(
        ({ usuario_id, ...section }): Saved<DocSection> => ({
          ...section,
          actualizado_por: personOf(usuario_id),
        }),
      ),
    }),
  ),
  post('documentacion.store', { path: '/documentacion/secciones', guard: superAdmin }, ({ user }) => {
    // The author is added after the spread, so no field of the form can replace it.
    guideSections.create({ ...sent(), usuario_id: user.id })
    return back()
  }),
  put('documentacion.update', one, ({ params, user }) => {
    // The section is fetched before validation, which receives it as the record being edited.
    const section = stillThere(guideSections, params.seccion)
    guideSections.update(section.id, { ...sent(section), usuario_id: user.id })
    return back()
  }),
  del('documentacion.destroy', one, ({ params }) => {
    guideSections.remove(params.seccion!)
    return back()
  }),
]
