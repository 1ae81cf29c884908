/*
 * Manages the categories of notices, with their colour, priority and optional sound file. `sent`
 * checks the form and also settles what happens to stored files, so it is asynchronous and has
 * effects beyond its answer. Create and update hand its result to the collection. Deleting first
 * detaches the templates that use the category. `shownCategories` also serves the notification
 * page.
 */
import { CATEGORY_PRIORITIES, PREDEFINED_SOUNDS } from '@/admin/model/notifications'
import { del, get, post, put } from '../../core/routes'
import { removeStored, storeFile } from '../../core/storage'
import { transaction } from '../../core/transaction'
import {
  fileOf,
  flag,
  matches,
  max,
  oneOf,
  optional,
  required,
  unique,
  validate,
} from '../../core/validation'
import { noticeTemplates } from '../../shell/noticeTemplates'
import { notificationCategories } from '../../shell/notificationCategories'
import { MAY } from '../permissions'

const may = (path: string) => ({
  path: `/admin/notificaciones/categorias${path}`,
  permission: MAY.configureNotices,
})

/**
 * The number of templates is counted on every call and not stored, so it cannot lag behind changes
 * to the templates.
 */
export const shownCategories = () =>
  notificationCategories.all().map(category => ({
    ...category,
    templates_count: noticeTemplates.count({ categoria_id: category.id }),
  }))

const PRIORITIES = CATEGORY_PRIORITIES.map(({ value }) => value)

async function sent(record?: { id: number; sonido_archivo?: string | null; sonido_nombre?: string | null }) {
  const { sonido, eliminar_sonido, ...fields } = validate(
    {
      nombre: [required, max(100), unique(notificationCategories, 'nombre')],
      descripcion: [optional, max(500)],
      // It stands in styles.
      color: [required, matches(/^#[0-9a-f]{6}$/i)],
      prioridad_defecto: [required, oneOf(...PRIORITIES)],
      sonido: [optional, fileOf('mp3'), max(2048)],
      eliminar_sonido: [optional, flag],
      sonido_predefinido: [optional, oneOf(...PREDEFINED_SOUNDS)],
    },
    { record },
  )
  // A new upload and a request to delete both put the old file out of use. If both come, the
  // upload wins, as it is asked about first below.
  const isGone = Boolean(sonido || eliminar_sonido)
  const sonido_archivo = sonido
    ? await storeFile(sonido, 'sonidos')
    : isGone
      ? null
      : (record?.sonido_archivo ?? null)
  // The old file goes only after the new one has been stored: if `storeFile` fails, the category
  // still has its sound.
  if (isGone && record?.sonido_archivo) removeStored(record.sonido_archivo)
  // `sonido` and `eliminar_sonido` are orders to this function and do not reach the record. The
  // shown name follows the file: a new file brings its own, a kept one keeps the old, and without
  // a file it is null.
  return {
    ...fields,
    descripcion: fields.descripcion ?? null,
    // Absent means none, or nobody would get rid of a sound.
    sonido_predefinido: fields.sonido_predefinido ?? null,
    sonido_archivo,
    sonido_nombre: sonido?.name ?? (sonido_archivo ? (record?.sonido_nombre ?? null) : null),
  }
}

export default [
  get('admin.notificaciones.categorias.index', may(''), shownCategories),
  post('admin.notificaciones.categorias.store', may(''), async () => {
    notificationCategories.create(await sent())
    return { success: true, message: 'Categoría creada' }
  }),
  put('admin.notificaciones.categorias.update', may('/{categoria}'), async ({ params }) => {
    const category = notificationCategories.findOrFail(params.categoria)
    notificationCategories.update(category.id, await sent(category))
    return { success: true, message: 'Categoría actualizada' }
  }),
  del('admin.notificaciones.categorias.delete', may('/{categoria}'), ({ params }) => {
    const category = notificationCategories.findOrFail(params.categoria)
    // Templates are detached before the category is removed, in one transaction, so that none is
    // left pointing at a category that is gone. The sound file comes last, since a deletion on
    // disk is not something to do before the writes have succeeded.
    transaction(() => {
      for (const { id } of noticeTemplates.where({ categoria_id: category.id }))
        noticeTemplates.update(id, { categoria_id: null })
      notificationCategories.remove(category.id)
      if (category.sonido_archivo) removeStored(category.sonido_archivo)
    })
    return { success: true, message: 'Categoría eliminada' }
  }),
]
