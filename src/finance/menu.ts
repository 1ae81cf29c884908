/*
 * Declares the menu entries for finance and inventory, and one that is shown under the CRM. Two
 * helpers build the common shape of an entry and derive its route pattern from a short name.
 * Entries that need something else spread the helper's result and then override single properties,
 * so the overrides have to come after the spread. The finished map goes through defineMenu, which
 * makes the module's export.
 */
import {
  BadgePercent,
  BellRing,
  Boxes,
  Building,
  ChartNoAxesColumn,
  ClipboardCheck,
  ClipboardList,
  FileSpreadsheet,
  FileText,
  FolderTree,
  GitPullRequestArrow,
  Landmark,
  LayoutDashboard,
  type LucideIcon,
  Package,
  Receipt,
  Ruler,
  ShoppingBag,
  Tags,
  Truck,
  Warehouse,
} from 'lucide-react'
import { defineMenu } from '../shell/navigation/defineMenu'

/**
 * Restricts the helper's fourth argument, so a misspelt subgroup fails to compile.
 */
type Subgroup = 'reportes' | 'operaciones' | 'proveedores_fin' | 'configuracion_finanzas'

/**
 * Puts "finanzas." in front of the name and ".*" behind it: "proveedores" becomes
 * "finanzas.proveedores.*". Pass the name without that prefix, or it would be doubled.
 */
const entry = (label: string, subtitle: string, icon: LucideIcon, subgroup: Subgroup, route: string) =>
  ({ label, subtitle, icon, group: 'finanzas', subgroup, routePattern: `finanzas.${route}.*` }) as const
/**
 * Takes the whole route name, unlike the helper above, because products are listed under inventory
 * while their routes begin with "finanzas.productos". These entries have no subgroup.
 */
const stock = (label: string, subtitle: string, icon: LucideIcon, route: string) =>
  ({ label, subtitle, icon, group: 'inventario', routePattern: `${route}.*` }) as const

/**
 * A "|" in a pattern separates alternatives, as for invoices together with credit and debit notes.
 * The two dashboards name one exact route; "inventario.*" would also cover stock, movements and
 * the other inventory pages, which have entries of their own. The expenses pattern lists its pages
 * one by one, so a new page under finanzas.gastos has to be added to that list to belong to the
 * entry. Presupuestos is written out in full because its group is crm, which neither helper sets.
 */
export default defineMenu({
  'ver reportes finanzas': {
    ...entry('Dashboard', 'Ingresos y gastos del mes', LayoutDashboard, 'reportes', 'dashboard'),
    routeName: 'finanzas.dashboard',
    routePattern: 'finanzas.dashboard',
  },
  'ver facturaciones': {
    ...entry('Facturación', 'Facturas y cobros', FileText, 'operaciones', 'facturaciones'),
    routePattern: 'finanzas.facturaciones.*|finanzas.notas-credito-debito.*',
  },
  'ver facturacion electronica': {
    ...entry(
      'Facturación Electrónica',
      'Emisión y estado',
      Landmark,
      'operaciones',
      'facturacion-electronica',
    ),
    routeName: 'finanzas.facturacion-electronica.index',
  },
  'ver gastos': {
    ...entry('Gastos', 'Compras y aprobaciones', Receipt, 'operaciones', 'gastos'),
    routeName: 'finanzas.gastos.index',
    // One's own purchases are an entry of their own.
    routePattern: ['index', 'create', 'edit', 'show', 'importar']
      .map(name => `finanzas.gastos.${name}`)
      .join('|'),
  },
  'ver mis compras': {
    ...entry('Mis Compras', 'Lo que pediste', ShoppingBag, 'operaciones', 'gastos.mis-compras'),
    routeName: 'finanzas.gastos.mis-compras',
    routePattern: 'finanzas.gastos.mis-compras',
  },
  'ver ordenes de compra': entry(
    'Órdenes de Compra',
    'Pedidos a proveedores',
    ClipboardList,
    'operaciones',
    'ordenes-compra',
  ),
  'ver proformas': entry('Proformas', 'Antes de la factura', FileSpreadsheet, 'operaciones', 'proformas'),
  'ver presupuestos': {
    label: 'Presupuestos',
    subtitle: 'Cotizaciones a clientes',
    icon: BadgePercent,
    group: 'crm',
    routePattern: 'finanzas.presupuestos.*',
  },
  'ver proveedores': entry('Proveedores', 'A quién se le compra', Truck, 'proveedores_fin', 'proveedores'),
  'ver categorias de gastos': entry(
    'Categorías de Gastos',
    'Y los datos que piden',
    Tags,
    'configuracion_finanzas',
    'categorias',
  ),
  'ver centros de costos': entry(
    'Centros de Costos',
    'Presupuestos mensuales',
    Building,
    'configuracion_finanzas',
    'centros-costos',
  ),
  'ver flujos de aprobacion': entry(
    'Flujos de Aprobación',
    'Quién decide hasta cuánto',
    GitPullRequestArrow,
    'configuracion_finanzas',
    'flujos',
  ),
  'configurar alertas de facturas': entry(
    'Alertas de Facturas',
    'Avisos de vencimiento',
    BellRing,
    'configuracion_finanzas',
    'configuracion.notificaciones',
  ),
  'ver unidades de medida': entry(
    'Unidades de Medida',
    'De productos y documentos',
    Ruler,
    'configuracion_finanzas',
    'unidades-medida',
  ),
  'ver inventario': {
    ...stock('Dashboard', 'Cómo está la bodega', ChartNoAxesColumn, 'inventario'),
    routeName: 'inventario.index',
    routePattern: 'inventario.index',
  },
  'ver stock': stock('Stock', 'Qué hay y dónde', Boxes, 'inventario.stock'),
  'ver productos': stock('Productos', 'Lo que se compra y vende', Package, 'finanzas.productos'),
  'ver movimientos de inventario': stock(
    'Movimientos',
    'Entradas, salidas y traslados',
    Truck,
    'inventario.movimientos',
  ),
  'ver ajustes de inventario': stock('Ajustes', 'Conteos y mermas', ClipboardCheck, 'inventario.ajustes'),
  'ver almacenes': stock('Almacenes', 'Bodegas y sus tipos', Warehouse, 'inventario.almacenes'),
  'ver categorias de inventario': stock(
    'Categorías',
    'El orden de los productos',
    FolderTree,
    'inventario.categorias',
  ),
})
