/*
 * Lets staff list, create, change, switch on or off and delete the categories of tickets. Create
 * and update share one set of rules, which leaves the active state out, so that only creating and
 * toggling set it. Deleting depends on the tickets: a category in use stays.
 */
import { CATEGORY_ICONS } from '@/support/model/categories'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, patch, post, put } from '../../core/routes'
import {
  integer,
  matches,
  max,
  oneOf,
  optional,
  required,
  validate,
  wantedState,
} from '../../core/validation'
import { MAY } from '../permissions'
import { categories, tickets } from '../tickets/records'

/**
 * Used for the figure in the list and for the check before deleting, so both go by the same count.
 */
const countOf = (id: number) => tickets.count({ categoria_id: id })

/**
 * Called without a record when creating and with the stored one when updating. A colour needs a
 * hash and six hex digits in either case: "#1a2B3c" passes, "#fff" doesn't.
 */
const valid = (record?: { id: number }) =>
  validate(
    {
      nombre: [required, max(100)],
      descripcion: [optional, max(500)],
      icono: [required, oneOf(...Object.keys(CATEGORY_ICONS))],
      color: [required, matches(/^#[0-9a-f]{6}$/i)],
      orden: [required, integer],
    },
    { record, labels: { descripcion: 'descripción' } },
  )

/**
 * The list goes by `orden`; equal numbers are settled by name in Spanish alphabetical order.
 */
export default [
  get('soporte.admin.categorias.index', { permission: MAY.seeCategories }, () =>
    page('support/agent/settings/Categorias', {
      categorias: categories
        .all()
        .map(category => ({ ...category, tickets_count: countOf(category.id) }))
        .sort((one, other) => one.orden - other.orden || one.nombre.localeCompare(other.nombre, 'es')),
    }),
  ),
  post('soporte.admin.categorias.store', { permission: MAY.seeCategories }, () => {
    // `activo` isn't among the validated fields, so each new category starts switched on.
    categories.create({ ...valid(), activo: true })
    return back().with({ success: 'Categoría creada.' })
  }),
  put('soporte.admin.categorias.update', { permission: MAY.seeCategories }, ({ params }) => {
    const category = categories.findOrFail(params.categoria)
    categories.update(category.id, valid(category))
    return back().with({ success: 'Categoría actualizada.' })
  }),
  patch(
    'soporte.admin.categorias.toggle',
    { permission: MAY.seeCategories, path: '/soporte/admin/categorias/{categoria}/toggle' },
    ({ params }) => {
      const category = categories.findOrFail(params.categoria)
      // The message below follows the state that results, not the one before.
      const activo = wantedState('activo', category.activo)
      categories.update(category.id, { activo })
      return back().with({ success: activo ? 'Categoría activada.' : 'Categoría desactivada.' })
    },
  ),
  del('soporte.admin.categorias.destroy', { permission: MAY.seeCategories }, ({ params }) => {
    const { id } = categories.findOrFail(params.categoria)
    // Tickets refer to their category by id, and removing one in use would leave them pointing at
    // nothing. Such a category can still be switched off.
    if (countOf(id) > 0) throw refused('La categoría tiene tickets.')
    categories.remove(id)
    return back().with({ success: 'Categoría eliminada.' })
  }),
]
