/*
 * Reshapes records of the model types into flat rows, with one mapper for each kind of record. The
 * mappers pick their columns by name, so a property that isn't listed here is dropped. Absent
 * optional values become null, and yes-or-no values become 1 or 0.
 */
import type { CategoriaInventario } from '@/finance/model/products'
import type { AjusteInventario, Almacen, StockItem } from '@/finance/model/stock'

/**
 * Judges by truthiness: true gives 1, while false, null and undefined give 0.
 */
const flag = (value: unknown) => (value ? 1 : 0)

/** Records as this device's own tables take them. */
export const localRows = {
  // The row doesn't keep tipo itself: 'principal' gives es_principal 1, and other values give 0.
  warehouses: (rows: readonly Almacen[]) =>
    rows.map(({ id, codigo, nombre, direccion, responsable_id, tipo, activo }) => ({
      id,
      codigo,
      nombre,
      direccion: direccion ?? null,
      responsable_id: responsable_id ?? null,
      es_principal: flag(tipo === 'principal'),
      activo: flag(activo),
    })),
  categories: (rows: readonly CategoriaInventario[]) =>
    rows.map(({ id, nombre, descripcion, parent_id, activo }) => ({
      id,
      nombre,
      descripcion: descripcion ?? null,
      padre_id: parent_id ?? null,
      activo: flag(activo),
    })),
  /** A count as a whole: its lines come with its page. */
  adjustments: (rows: readonly Omit<AjusteInventario, 'items'>[]) =>
    rows.map(({ id, almacen_id, descripcion, creador_id }) => ({
      id,
      almacen_id,
      motivo: descripcion ?? null,
      usuario_id: creador_id ?? null,
    })),
  stock: (rows: readonly StockItem[]) =>
    rows.map(({ id, producto_id, almacen_id, cantidad, cantidad_reservada }) => ({
      id,
      producto_id,
      almacen_id,
      cantidad,
      reservado: cantidad_reservada,
    })),
}
