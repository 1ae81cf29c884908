/*
 * Creates five expense categories whose extra fields show several kinds of question, from plain
 * text to arrays with columns. The demo expenses answer these fields, so their datos_adicionales
 * use the same names, such as transportes or numero_cliente, and their categoria_id counts the
 * position in this list. Renaming or reordering here has to be followed there.
 */
import type { CampoAdicional } from '@/finance/model/categories'
import { expenseCategories } from '../records'

/**
 * The more argument is spread last, so a field is optional unless its own call says requerido:
 * true.
 */
const field = (nombre: string, label: string, tipo = 'text', more: Partial<CampoAdicional> = {}) => ({
  nombre,
  label,
  tipo,
  requerido: false,
  ...more,
})

/** Trips tell their legs and tolls, purchases what was bought. */
export default function demo() {
  // Category 1 is the trips, 2 the purchases, 4 the rents; the demo expenses treat categoria_id 4
  // as repeating monthly.
  const categories = [
    {
      nombre: 'Viajes de servicio',
      codigo: 'VIAJES',
      icono: '🚗',
      color: '#3B82F6',
      es_sistema: true,
      descripcion: 'Traslados a clientes, con sus tramos y peajes',
      campos_adicionales: [
        field('direccion_inicio', 'Desde', 'text', { requerido: true }),
        field('direccion_destino', 'Hasta', 'text', { requerido: true }),
        field('distancia_km', 'Distancia (km)', 'number'),
        field('tipo_servicio', 'Servicio', 'select', {
          opciones: ['Instalación', 'Mantención', 'Retiro', 'Otro'],
        }),
        field('servicio_otro_descripcion', 'Cuál servicio'),
        field('tiene_peaje', 'Hubo peajes', 'boolean'),
        field('monto_peaje', 'Monto de los peajes', 'number'),
        field('transportes', 'Transportes', 'array', {
          campos: [
            field('medio', 'Medio', 'select', { opciones: ['auto propio', 'taxi', 'bus', 'avión'] }),
            field('detalle', 'Detalle'),
            field('monto', 'Monto', 'number', { requerido: true }),
          ],
        }),
      ],
    },
    {
      nombre: 'Compras e insumos',
      codigo: 'COMPRAS',
      icono: '🛒',
      color: '#22C55E',
      descripcion: 'Lo que se compra por unidades',
      campos_adicionales: [
        field('items', 'Ítems', 'array', {
          campos: [
            field('producto', 'Producto', 'text', { requerido: true }),
            field('cantidad', 'Cantidad', 'number', { requerido: true }),
            field('precio_unitario', 'Precio unitario', 'number', { requerido: true }),
          ],
        }),
        field('solicitante', 'Para quién', 'select_user'),
      ],
    },
    {
      nombre: 'Servicios básicos',
      codigo: 'SERVICIOS',
      icono: '💡',
      color: '#F59E0B',
      campos_adicionales: [field('numero_cliente', 'Número de cliente')],
    },
    { nombre: 'Arriendos', codigo: 'ARRIENDOS', icono: '🏢', color: '#8B5CF6', campos_adicionales: [] },
    {
      nombre: 'Mantención de vehículos',
      codigo: 'VEHICULOS',
      icono: 'fas fa-screwdriver-wrench',
      color: '#6B7280',
      campos_adicionales: [field('patente', 'Patente', 'text', { requerido: true })],
    },
  ]
  // Defaults stand before the spread, so the trips keep their own es_sistema: true, which makes
  // the categories page refuse to remove them, while the others get false.
  for (const [index, category] of categories.entries())
    expenseCategories.create({ id: index + 1, activa: true, es_sistema: false, ...category })
}
