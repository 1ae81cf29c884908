/*
 * Serves the administration of the wiki: categories, articles, version notes and the images in
 * their texts. Each kind of record has one function that validates what was sent and fills in what
 * was left out, and its creating and changing routes both store that result. A change hands the
 * stored record to the function, a creation hands over none. Slug, author and view count are added
 * by the creating routes alone, so they are not part of what a form can change.
 */
import { WRITTEN_KINDS } from '@/admin/model/wiki'
import { filtered, linked, sentFilters } from '../../core/lists'
import { invalid } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { storeFile } from '../../core/storage'
import { transaction } from '../../core/transaction'
import {
  date,
  fileOf,
  flag,
  idOf,
  integer,
  list,
  max,
  optional,
  required,
  unique,
  validate,
} from '../../core/validation'
import { versions, wikiArticles, wikiCategories } from '../records'
import { stillThere } from '../stillThere'
import { superAdmin } from '../superAdmin'
import { authorOf } from './reading'
import { newSlug } from './slugs'

/**
 * The image upload lies outside this prefix, so it has to name the guard for itself.
 */
const at = (path: string) => ({ path: `/wiki/admin${path}`, guard: superAdmin })

function sentCategory(record?: { id: number }) {
  const fields = validate(
    {
      nombre: [required, max(150), unique(wikiCategories, 'nombre')],
      descripcion: [optional, max(500)],
      icono: [optional, max(20)],
      orden: [optional, integer],
      activo: [flag],
    },
    { record },
  )
  // An icon of blanks trims to nothing and becomes the book, while a written one is kept as it was
  // sent. A flag that did not come counts as off, so a form has to send activo to keep a category
  // active.
  return {
    ...fields,
    descripcion: fields.descripcion ?? null,
    icono: fields.icono?.trim() ? fields.icono : '📚',
    orden: fields.orden ?? 0,
    activo: fields.activo === true,
  }
}

function sentArticle(record?: { id: number }) {
  const fields = validate(
    {
      titulo: [required, max(200)],
      resumen: [optional, max(500)],
      contenido: [required, max(1_000_000)],
      categoria_id: [required, idOf(wikiCategories)],
      tags: [optional, list, max(20)],
      'tags.*': [optional, max(50)],
      orden: [optional, integer],
      destacado: [flag],
      activo: [flag],
    },
    { labels: { titulo: 'título', categoria_id: 'categoría' }, record },
  )
  // Tags become text before the empty ones are dropped: ['red', '', 7] is stored as ['red', '7'].
  return {
    titulo: fields.titulo,
    resumen: fields.resumen ?? null,
    contenido: fields.contenido,
    categoria_id: fields.categoria_id,
    tags: (fields.tags ?? []).map(String).filter(Boolean),
    orden: fields.orden ?? 0,
    destacado: fields.destacado === true,
    activo: fields.activo === true,
  }
}

/**
 * Typed as plain strings so that has() accepts whatever text was sent. The kinds come from the
 * model that the pages use, so a kind added there is accepted here too.
 */
const KINDS = new Set<string>(WRITTEN_KINDS.map(({ value }) => value))

function sentVersion(record?: { id: number }) {
  // The rules look at cambios only as a list. What its rows hold is checked by hand below.
  const { cambios, ...fields } = validate(
    {
      version: [required, max(50), unique(versions, 'version')],
      titulo: [optional, max(200)],
      descripcion: [optional, max(500_000)],
      fecha: [required, date],
      destacado: [flag],
      activo: [flag],
      cambios: [optional, list, max(200)],
    },
    { labels: { version: 'versión' }, record },
  )
  // The date is cut to its first ten characters, as in 2024-05-01, because the list of versions
  // compares dates as text.
  return {
    version: fields.version,
    titulo: fields.titulo ?? null,
    descripcion: fields.descripcion ?? null,
    fecha: fields.fecha.slice(0, 10),
    destacado: fields.destacado === true,
    activo: fields.activo === true,
    // Rows that nobody wrote in come along.
    cambios: (cambios ?? []).flatMap(change => {
      // A row that is null becomes an empty object, so taking it apart does not throw; its text is
      // then empty and the row is dropped.
      const { tipo, descripcion } = (change ?? {}) as Record<string, unknown>
      const text = String(descripcion ?? '').trim()
      // Measured after trimming and before the kind is looked at, so one text that is too long
      // refuses the whole form, even in a row that would have been dropped.
      if (text.length > 500) throw invalid({ cambios: 'Cada cambio puede tener hasta 500 caracteres.' })
      // An empty list makes flatMap leave the row out.
      return text && KINDS.has(String(tipo)) ? [{ tipo: String(tipo), descripcion: text }] : []
    }),
  }
}

export default [
  get('wiki.admin', at(''), () => {
    // Read once for two uses: the search narrows the list of articles, but the counts by category
    // below come from all of them.
    const articles = wikiArticles.all()
    const found = linked(filtered(articles, { search: ['titulo'], sort: '-updated_at' }), { size: 50 })
    // Categories with the same orden fall back on their id, and versions of the same day on the
    // higher id first, so ties have a fixed order.
    return page('admin/wiki/WikiAdminPage', {
      categorias: wikiCategories
        .all()
        .toSorted((one, other) => one.orden - other.orden || one.id - other.id)
        .map(category => {
          const own = articles.filter(({ categoria_id }) => categoria_id === category.id)
          return {
            ...category,
            articulos_count: own.length,
            articulos: own.map(({ titulo, slug }) => ({ titulo, slug })),
          }
        }),
      // Their texts come one by one, when they are opened.
      articulos: {
        ...found,
        data: found.data.map(({ contenido: _, creador_id: __, ...article }) => article),
      },
      filters: sentFilters(),
      changelogs: versions
        .all()
        .map(({ creador_id, ...version }) => ({ ...version, creador: authorOf(creador_id) }))
        .sort((one, other) => other.fecha.localeCompare(one.fecha) || other.id - one.id),
    })
  }),
  get('wiki.articulos.leer', at('/articulos/{articulo}'), ({ params }) =>
    wikiArticles.findOrFail(params.articulo),
  ),

  post('wiki.categorias.store', at('/categorias'), () => {
    const fields = sentCategory()
    // The record is not stored yet, so its own slug cannot be among the taken ones. If the base is
    // pagos and that is taken, it gets pagos-2.
    wikiCategories.create({ ...fields, slug: newSlug(wikiCategories, fields.nombre) })
    return back()
  }),
  put('wiki.categorias.update', at('/categorias/{categoria}'), ({ params }) => {
    const category = stillThere(wikiCategories, params.categoria)
    // No slug is made here: a renamed category keeps its address.
    wikiCategories.update(category.id, sentCategory(category))
    return back()
  }),
  del('wiki.categorias.destroy', at('/categorias/{categoria}'), ({ params }) => {
    const category = wikiCategories.findOrFail(params.categoria)
    // Articles point at their category by categoria_id. In one transaction, a failure halfway
    // leaves no category with part of its articles gone.
    transaction(() => {
      for (const { id } of wikiArticles.where({ categoria_id: category.id })) wikiArticles.remove(id)
      wikiCategories.remove(category.id)
    })
    return back()
  }),

  post('wiki.articulos.store', at('/articulos'), ({ user }) => {
    const fields = sentArticle()
    wikiArticles.create({
      ...fields,
      slug: newSlug(wikiArticles, fields.titulo),
      creador_id: user.id,
      vistas: 0,
    })
    return back()
  }),
  put('wiki.articulos.update', at('/articulos/{articulo}'), ({ params }) => {
    const article = stillThere(wikiArticles, params.articulo)
    wikiArticles.update(article.id, sentArticle(article))
    return back()
  }),
  del('wiki.articulos.destroy', at('/articulos/{articulo}'), ({ params }) => {
    wikiArticles.remove(params.articulo!)
    return back()
  }),

  post('wiki.changelogs.store', at('/changelogs'), ({ user }) => {
    versions.create({ ...sentVersion(), creador_id: user.id })
    return back()
  }),
  put('wiki.changelogs.update', at('/changelogs/{changelog}'), ({ params }) => {
    const version = stillThere(versions, params.changelog)
    versions.update(version.id, sentVersion(version))
    return back()
  }),
  del('wiki.changelogs.destroy', at('/changelogs/{changelog}'), ({ params }) => {
    versions.remove(params.changelog!)
    return back()
  }),

  post('wiki.imagenes.store', { path: '/api/upload-image', guard: superAdmin }, async () => {
    const { file } = validate(
      { file: [required, fileOf('png', 'jpg', 'jpeg', 'gif', 'webp'), max(5 * 1024)] },
      { labels: { file: 'imagen' } },
    )
    // Awaited inside the text, so the address goes out only after the file was stored.
    return { location: `/storage/${await storeFile(file, 'wiki')}` }
  }),
]
