/*
 * Serves the HR news: a searchable list, the forms that write items, archiving and restoring, and
 * the upload of images. Items for the list and for a single view pass through shown(), which adds
 * the reading count and the author. writingRights() decides how much a visitor gets: those who can
 * edit also see unpublished and archived items, the others just what isPublished() lets through.
 * Opening an item records a reading, and the list counts those same records.
 */
import { NEWS_COLOURS, NEWS_KINDS, NEWS_PRIORITIES } from '@/hr/model/news'
import { filtered, linked } from '../../core/lists'
import type { Saved } from '../../core/records'
import { invalid, notFound } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, post } from '../../core/routes'
import { personOf } from '../../core/staff'
import { storeFile } from '../../core/storage'
import { date, flag, max, oneOf, optional, required, validate } from '../../core/validation'
import { keepingFiles, picture } from '../input'
import { MAY } from '../permissions'
import { writingRights } from '../rights'
import { countBy, isPublished, type NewsItem, newestNews, news, newsReadings } from './records'

/**
 * The default for views runs a count for this one item, and only when no second argument comes.
 * The list passes its own figure, so that it doesn't count again for each row.
 */
const shown = (item: Saved<NewsItem>, views = newsReadings.count({ noticia_id: item.id })) => ({
  ...item,
  vistas: views,
  autor: personOf(item.creado_por),
})

const keysOf = (words: object) => oneOf(...Object.keys(words))

/**
 * Looks before it creates, so one person has at most one reading per item: opening item 4 three
 * times still counts 1.
 */
function countReading(noticia_id: number, user_id: number) {
  if (!newsReadings.first({ noticia_id, user_id })) newsReadings.create({ noticia_id, user_id })
}

export default [
  get('rrhh.noticias.index', { permission: MAY.seeNews }, ({ query }) => {
    const rights = writingRights(MAY.writeNews)
    // One pass over the readings for the whole list; an item nobody opened is missing from the
    // map, hence the ?? 0 below.
    const views = countBy(newsReadings.all(), 'noticia_id')
    const found = filtered(
      newestNews(),
      { search: ['titulo', 'resumen', 'contenido', 'categoria'], filters: ['tipo', 'prioridad'] },
      { ...query, search: query.buscar },
    )
    const list = (items: typeof found, key?: string) => {
      const { data, ...place } = linked(items, { size: 9, key })
      return { ...place, data: data.map(item => shown(item, views.get(item.id) ?? 0)) }
    }
    // Editors get drafts, scheduled and expired items here too, since archiving is all that moves
    // an item to the other list.
    const current = found.filter(item => (rights.canEdit ? !item.archivada : isPublished(item)))
    const archived = rights.canEdit ? found.filter(({ archivada }) => archivada) : []
    const { buscar = '', tipo = '', prioridad = '' } = query
    return page('hr/news/NewsIndex', {
      noticias: list(current),
      noticiasArchivadas: list(archived, 'pagina_archivadas'),
      filtros: { buscar, tipo, prioridad },
      ...rights,
    })
  }),
  resource('rrhh.noticias', {
    records: news,
    only: ['create', 'store', 'show', 'edit', 'update', 'destroy'],
    permission: MAY.writeNews,
    permissions: { show: MAY.seeNews },
    screens: { create: 'hr/news/NewsCreate', edit: 'hr/news/NewsEdit', show: 'hr/news/NewsShow' },
    show: item => shown(item as Saved<NewsItem>),
    showProps: ({ user }, item) => {
      const { canEdit, canDelete } = writingRights(MAY.writeNews)
      // An unpublished item answers as not found, and the throw comes before countReading(), so a
      // refused visit leaves no reading.
      if (!canEdit && !isPublished(item)) throw notFound()
      countReading(item.id, user.id)
      return { canEdit, canDelete }
    },
    rules: {
      titulo: [required, max(255)],
      resumen: [optional, max(1000)],
      contenido: [required, max(200_000)],
      tipo: [required, keysOf(NEWS_KINDS)],
      color: [optional, keysOf(NEWS_COLOURS)],
      prioridad: [optional, keysOf(NEWS_PRIORITIES)],
      categoria: [optional, max(100)],
      imagen_destacada: [picture, max(10_000)],
      destacado: [flag],
      activo: [flag],
      fecha_publicacion: [optional, date],
      fecha_expiracion: [optional, date],
    },
    files: { imagen_destacada: 'noticias' },
    labels: {
      titulo: 'título',
      categoria: 'categoría',
      fecha_publicacion: 'fecha de publicación',
      fecha_expiracion: 'fecha de expiración',
    },
    saving: (values, record, { user }) => {
      // An update may send one date alone, so the sent values are laid over the stored ones before
      // comparing. On creation record is undefined and adds nothing.
      const { fecha_publicacion, fecha_expiracion } = { ...record, ...values }
      // The time is cut off the publication date: published 2024-05-10T18:00 and expiring
      // 2024-05-10 is accepted, expiring 2024-05-09 is refused.
      if (fecha_publicacion && fecha_expiracion && fecha_expiracion < fecha_publicacion.slice(0, 10))
        throw invalid({ fecha_expiracion: 'La noticia expiraría antes de publicarse.' })
      // The author is set on creation alone; a later edit by somebody else leaves creado_por as it
      // was.
      return { ...keepingFiles(values, record, 'imagen_destacada'), ...(!record && { creado_por: user.id }) }
    },
    texts: {
      stored: 'Noticia creada exitosamente.',
      updated: 'Noticia actualizada exitosamente.',
      destroyed: 'Noticia eliminada exitosamente.',
    },
  }),
  ...(['archivar', 'restaurar'] as const).map(action =>
    post(
      `rrhh.noticias.${action}`,
      { path: `/rrhh/noticias/{noticia}/${action}`, permission: MAY.writeNews },
      ({ params }) => {
        // Both routes share this handler, and the action captured from the map decides which way
        // the flag goes.
        const archivada = action === 'archivar'
        news.update(news.findOrFail(params.noticia).id, { archivada })
        return back().with({ success: archivada ? 'Noticia archivada.' : 'Noticia restaurada.' })
      },
    ),
  ),
  post('rrhh.noticias.imagen', { path: '/rrhh/noticias-imagenes', permission: MAY.writeNews }, async () => {
    const { imagen } = validate({ imagen: [required, picture, max(10_000)] })
    return { url: `/storage/${await storeFile(imagen, 'noticias')}` }
  }),
]
