/*
 * Serves the stock categories, which form a tree through `parent_id`: list, form and write routes
 * come from `resource`, and one extra route creates a category from a product's form. The hooks
 * handed to `resource` guard the tree. Saving rejects a parent below the category itself, removing
 * refuses while products still use it, and after a deletion the children move up to the parent of
 * what was deleted.
 */
import { fieldKey } from '@/finance/model/categories'
import type { CategoriaInventario } from '@/finance/model/products'
import { counted } from '@/lib/format'
import { invalid, refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { post } from '../../core/routes'
import { flag, idOf, matches, max, optional, required, unique, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { products, stockCategories } from '../records'

const color = matches(/^#[0-9a-f]{6}$/i)

/** A category and everything below it can't be its own parent. */
function isBelow(id: number, parent: number | null | undefined): boolean {
  // Climbs from the proposed parent towards the root. Moving 1 under 6, where 6 lies in 3 and 3 in
  // 1, visits 6, 3 and 1 and returns true. The limit of 100 steps ends the climb even if stored
  // parents form a loop.
  for (let above = stockCategories.find(parent), steps = 0; above && steps < 100; steps++) {
    if (above.id === id) return true
    above = stockCategories.find(above.parent_id)
  }
  return false
}

const freeCode = (nombre: string) => {
  const code = (fieldKey(nombre).replaceAll('_', '').slice(0, 8) || 'cat').toUpperCase()
  let free = code
  // The number is added after the cut to eight characters: with PAPEL taken, PAPEL2 is tried, then
  // PAPEL3.
  for (let count = 2; stockCategories.first({ codigo: free }); count++) free = `${code}${count}`
  return free
}

export default [
  ...resource<CategoriaInventario>('inventario.categorias', {
    records: stockCategories,
    permission: MAY.seeStockCategories,
    permissions: {
      create: MAY.writeStock,
      edit: MAY.writeStock,
      store: MAY.writeStock,
      update: MAY.writeStock,
      destroy: MAY.writeStock,
    },
    screens: {
      index: 'finance/inventoryCategories/CategoriasInventarioIndex',
      create: 'finance/inventoryCategories/InventoryCategoryCreate',
      edit: 'finance/inventoryCategories/InventoryCategoryEdit',
    },
    props: { list: 'categorias', record: 'categoria' },
    search: ['nombre', 'codigo', 'descripcion'],
    sort: 'nombre',
    shape: rows => rows,
    show: category => ({
      ...category,
      parent: stockCategories.find(category.parent_id) ?? null,
      children_count: stockCategories.count({ parent_id: category.id }),
      stocks_count: products.count({ categoria_id: category.id }),
    }),
    // Leaves out the category itself but still offers those below it, so `saving` has to check the
    // choice.
    formProps: (_, category) => ({
      categoriasParent: stockCategories
        .where(({ id }) => id !== category?.id)
        .map(({ id, nombre }) => ({ id, nombre })),
    }),
    rules: {
      nombre: [required, max(100), unique(stockCategories, 'nombre')],
      codigo: [required, max(30), unique(stockCategories, 'codigo')],
      parent_id: [optional, idOf(stockCategories)],
      color: [optional, color],
      descripcion: [optional, max(500)],
      activo: [flag],
    },
    labels: { codigo: 'código', parent_id: 'categoría padre', descripcion: 'descripción' },
    texts: {
      stored: 'Categoría creada exitosamente.',
      updated: 'Categoría actualizada exitosamente.',
      destroyed: 'Categoría eliminada exitosamente.',
    },
    saving: (values, category) => {
      // A new category has no id yet, so nothing can lie below it and the check is skipped.
      if (category && isBelow(category.id, values.parent_id))
        throw invalid({ parent_id: 'Una categoría no puede estar debajo de sí misma.' })
      return { ...values, codigo: values.codigo?.toUpperCase() }
    },
    removing: ({ id, nombre }) => {
      const count = products.count({ categoria_id: id })
      if (count > 0) throw refused(`${nombre} tiene ${counted(count, 'producto')} y se queda.`)
    },
    // Deleting 3 under parent 1 puts its children under 1. Without a parent they get null and
    // become top categories.
    saved: ({ id, parent_id }, action) => {
      if (action !== 'destroyed') return
      for (const below of stockCategories.where({ parent_id: id }))
        stockCategories.update(below.id, { parent_id: parent_id ?? null })
    },
  }),

  // From within a product's form, which knows no codes.
  post('finanzas.productos.categorias.store', { permission: MAY.writeStock }, () => {
    const sent = validate({
      nombre: [required, max(100), unique(stockCategories, 'nombre')],
      descripcion: [optional, max(500)],
      color: [optional, color],
    })
    // Starts at the top level and active, since the short form sends neither field.
    return stockCategories.create({ ...sent, codigo: freeCode(sent.nombre), activo: true, parent_id: null })
  }),
]
