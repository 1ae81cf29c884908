/**
 * Gives tables the Spanish names that people read; one without an entry, such as `crm_deals`,
 * keeps its own name.
 */
const LABELS: Record<string, string> = {
  fs_tickets: 'Tickets Field Service',
  fs_ordenes_trabajo: 'Órdenes de Trabajo',
  fs_evidencias: 'Evidencias',
  inv_productos: 'Productos',
  inv_stock: 'Stock',
  inv_movimientos: 'Movimientos',
  qpl_incidentes: 'Incidentes QPL',
  rrhh_empleados: 'Empleados',
}

export const tableLabel = (table: string) => LABELS[table] ?? table
