/*
 * Serves the wiki to its readers: home page with search, changelog, categories and articles.
 * Articles pass through `readable` before they are counted, searched or opened, so an unpublished
 * one neither shows up nor adds to a number for those who may not see it. `shownInList` then gives
 * them the shape of the lists, without their text. Opening an article is the one thing here that
 * writes, as it counts the visit.
 */
import { WRITTEN_KINDS } from '@/admin/model/wiki'
import { linked } from '../../core/lists'
import type { Saved, Stored } from '../../core/records'
import { notFound } from '../../core/refusals'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { type StaffUser, users } from '../../core/staff'
import { fold } from '../../core/text'
import { MAY } from '../permissions'
import { versions, wikiArticles, wikiCategories } from '../records'
import { isSuperAdmin } from '../superAdmin'

const may = { permission: MAY.readWiki }

/** Records that aren't published reach those alone who write them. */
const isOpen = (user: StaffUser) => (record: { activo: boolean }) => record.activo || isSuperAdmin(user)

/**
 * Looks through `everywhere`, since the wiki is shared and its author may belong to another
 * company than the reader. Where nobody is found the author is null, and the page has to cope with
 * that.
 */
export const authorOf = (id: number | null) => {
  const person = users.everywhere.find(id)
  return person ? { nombre: person.nombre, apellido: person.apellido } : null
}

type Article = NonNullable<ReturnType<typeof wikiArticles.find>>

/**
 * Leaves out the text, which lists don't need, and replaces the ids of author and category by
 * names. A category that is gone gives empty texts instead of an error.
 */
function shownInList({ contenido: _, creador_id, ...article }: Article) {
  const category = wikiCategories.find(article.categoria_id)
  return {
    ...article,
    categoria: { nombre: category?.nombre ?? '', slug: category?.slug ?? '' },
    creador: authorOf(creador_id),
  }
}

/**
 * Equal `orden` is settled by the id, so articles that all have the default 0 stand in the order
 * of their ids.
 */
const byOrder = (one: Stored & { orden: number }, other: Stored & { orden: number }) =>
  one.orden - other.orden || one.id - other.id
const newest = (one: { updated_at: string }, other: { updated_at: string }) =>
  other.updated_at.localeCompare(one.updated_at)

/** Articles that may be read: published, in a published category. */
function readable(user: StaffUser): Article[] {
  // Gathered once as a set, so that each article needs only a lookup. An article that is published
  // itself stays hidden as long as its category isn't.
  const open = new Set(
    wikiCategories
      .all()
      .filter(isOpen(user))
      .map(({ id }) => id),
  )
  return wikiArticles.all().filter(article => isOpen(user)(article) && open.has(article.categoria_id))
}

/** Words of the title count most, then those of the summary and the tags. */
function found(articles: Article[], text: string): Article[] {
  // Both sides are folded before they are compared. The search is for the whole text as one piece:
  // 'red wifi' doesn't find 'wifi red'.
  const wanted = fold(text.trim())
  // The first place that matches decides, and points aren't added up: a word in both title and
  // text gives 3, not 4.
  const weight = ({ titulo, resumen, tags, contenido }: Article) => {
    if (fold(titulo).includes(wanted)) return 3
    if (fold(`${resumen} ${tags?.join(' ')}`).includes(wanted)) return 2
    // Markup is taken out first, or searching 'strong' would find every article with bold text.
    // The space in its place keeps 'uno</p><p>dos' from becoming one word.
    return fold(contenido.replace(/<[^>]*>/g, ' ')).includes(wanted) ? 1 : 0
  }
  // Sorting is stable, so articles with equal points keep the order they came in.
  return articles
    .map(article => [weight(article), article] as const)
    .filter(([points]) => points > 0)
    .sort(([one], [other]) => other - one)
    .map(([, article]) => article)
}

/**
 * Cut after sorting by weight, so the weakest matches are the ones left out.
 */
const MOST_FOUND = 50

export default [
  get('wiki.index', may, ({ user, query }) => {
    const articles = readable(user)
    const busqueda = String(query.busqueda ?? '')
    const counts = new Map<number, number>()
    // Counted from what this reader may open, so the number agrees with the list in the category.
    for (const { categoria_id } of articles) counts.set(categoria_id, (counts.get(categoria_id) ?? 0) + 1)
    // `articles` serves several lists, hence `toSorted` for the recent ones; the plain `sort`
    // works on the copy that `filter` made.
    return page('admin/wiki/WikiHomePage', {
      categorias: wikiCategories
        .all()
        .filter(isOpen(user))
        .toSorted(byOrder)
        .map(category => ({ ...category, articulos_count: counts.get(category.id) ?? 0 })),
      destacados: articles
        .filter(({ destacado }) => destacado)
        .sort(byOrder)
        .slice(0, 6)
        .map(shownInList),
      recientes: articles.toSorted(newest).slice(0, 6).map(shownInList),
      resultados: busqueda.trim()
        ? { data: found(articles, busqueda).slice(0, MOST_FOUND).map(shownInList) }
        : null,
      busqueda: busqueda || null,
      esSuperAdmin: isSuperAdmin(user),
    })
  }),

  get('wiki.changelog', { ...may, path: '/wiki/novedades' }, ({ user, query }) => {
    const kind = query.tipo ? String(query.tipo) : null
    // Maps a kind as written to the one readers see; a kind that isn't in the list stays as it is.
    const readKind = (written: string) =>
      WRITTEN_KINDS.find(({ value }) => value === written)?.read ?? written
    // Kinds are translated before the filter, so `tipo` in the address has to be the readers'
    // kind. A version with one matching change is shown with all its changes, and one without
    // changes drops out. Versions of the same date come with the highest id first.
    const rows = versions
      .all()
      .filter(isOpen(user))
      .map(({ creador_id, ...version }) => ({
        ...version,
        cambios: version.cambios?.map(change => ({ ...change, tipo: readKind(change.tipo) })),
        creador: authorOf(creador_id),
      }))
      .filter(({ cambios }) => !kind || cambios?.some(({ tipo }) => tipo === kind))
      .sort((one, other) => other.fecha.localeCompare(one.fecha) || other.id - one.id)
    return page('admin/wiki/Changelog', {
      changelogs: linked(rows, { size: 10 }),
      tipoFiltro: kind,
      esSuperAdmin: isSuperAdmin(user),
    })
  }),

  get('wiki.categoria', { ...may, path: '/wiki/categoria/{slug}' }, ({ user, params }) => {
    const category = wikiCategories.first({ slug: params.slug })
    // An unpublished category answers just like one that doesn't exist.
    if (!category || !isOpen(user)(category)) throw notFound()
    const rows = readable(user)
      .filter(({ categoria_id }) => categoria_id === category.id)
      .sort(byOrder)
    // Paged before `shownInList`, so authors and categories are looked up for the 12 on the page
    // only.
    const list = linked(rows, { size: 12 })
    return page('admin/wiki/Categoria', {
      categoria: category,
      articulos: { ...list, data: list.data.map(shownInList) },
      esSuperAdmin: isSuperAdmin(user),
    })
  }),

  get('wiki.articulo', { ...may, path: '/wiki/articulo/{slug}' }, ({ user, params, headers }) => {
    const article = readable(user).find(({ slug }) => slug === params.slug)
    if (!article) throw notFound()
    // Pages that the client fetches ahead, or brings up to date, were read by nobody.
    const isRead = headers.get('Purpose') !== 'prefetch' && !headers.has('X-Inertia-Partial-Component')
    // The old `updated_at` is passed along so that a visit doesn't count as an edit and lift the
    // article among the recent ones. The page shows the count with this visit: 41 becomes 42.
    const counted: Saved<Article> = isRead
      ? wikiArticles.update(article.id, {
          vistas: article.vistas + 1,
          updated_at: article.updated_at,
        } as object)
      : article
    // `shownInList` drops the text, so it is put back here.
    return page('admin/wiki/Articulo', {
      articulo: { ...shownInList(counted), contenido: counted.contenido },
    })
  }),
]
