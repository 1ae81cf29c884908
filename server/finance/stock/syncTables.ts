/*
 * Declares which stock records are offered for offline use, and under which permission. Each toRow
 * turns a record into the flat row of its table, renaming fields where the table calls them
 * differently. Optional fields become null, so a row has the same columns whatever its record
 * leaves out.
 */
import { syncTable } from '../../offline/syncSources'
import { MAY } from '../permissions'
import { adjustments, movements, products, stock, stockCategories, warehouses } from '../records'

/**
 * Yes and no travel as 1 and 0. A missing value counts as no.
 */
const asFlag = (value: unknown) => (value ? 1 : 0)

// Phones only read them: stock changes by movements alone.
syncTable('inv_productos', {
  records: products,
  permission: MAY.seeProducts,
  // The fields not named here are gathered in product. The fallbacks replace only null and
  // undefined, so a price or minimum of 0 stays 0.
  toRow: ({ id, categoria_id, codigo, codigo_barras, nombre, descripcion, ...product }) => ({
    id,
    categoria_id: categoria_id ?? null,
    codigo,
    codigo_barras: codigo_barras ?? null,
    nombre,
    descripcion: descripcion ?? null,
    unidad: product.unidad_medida ?? null,
    precio_compra: product.precio_compra ?? null,
    precio_venta: product.precio_unitario ?? null,
    stock_minimo: product.stock_minimo ?? null,
    updated_at: product.updated_at,
  }),
})
syncTable('inv_stock', {
  records: stock,
  permission: MAY.seeStock,
  toRow: ({ id, producto_id, almacen_id, cantidad, cantidad_reservada, updated_at }) => ({
    id,
    producto_id,
    almacen_id,
    cantidad,
    reservado: cantidad_reservada,
    updated_at,
  }),
})
syncTable('inv_almacenes', {
  records: warehouses,
  permission: MAY.seeWarehouses,
  // Being the main warehouse isn't stored as such: it follows from the kind.
  toRow: ({ id, codigo, nombre, direccion, responsable_id, tipo, activo, updated_at }) => ({
    id,
    codigo,
    nombre,
    direccion: direccion ?? null,
    responsable_id: responsable_id ?? null,
    es_principal: asFlag(tipo === 'principal'),
    activo: asFlag(activo),
    updated_at,
  }),
})
syncTable('inv_categorias', {
  records: stockCategories,
  permission: MAY.seeStockCategories,
  toRow: ({ id, nombre, descripcion, parent_id, activo, updated_at }) => ({
    id,
    nombre,
    descripcion: descripcion ?? null,
    padre_id: parent_id ?? null,
    activo: asFlag(activo),
    updated_at,
  }),
})
// These tables take one product a row, where a movement or a count has many.
syncTable('inv_movimientos', { records: movements, permission: [] })
syncTable('inv_ajustes', { records: adjustments, permission: [] })
