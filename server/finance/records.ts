/*
 * Sets up the stores that finance code reads and writes, each made by `collection` from a name
 * and, for many, a set of defaults. Nothing is worked out here. Rates, reports, alerts and the
 * tests import the same objects, so what one of them writes is what the next one reads. The states
 * given as defaults are plain strings that those readers compare against, so a state renamed here
 * has to be renamed in their filters too.
 */
import type { Decision, FlujoAprobacion } from '@/finance/model/approvals'
import type { Budget, QuoteLikeDocument } from '@/finance/model/budgets'
import type { ExpenseAccount, ExpenseKind, NombreGasto, UnidadMedida } from '@/finance/model/catalogues'
import type { CategoriaGasto } from '@/finance/model/categories'
import type { CentroCosto } from '@/finance/model/costCentres'
import type { Gasto } from '@/finance/model/expenses'
import type { Invoice, NotaCreditoDebito, PaisFiscalConfig } from '@/finance/model/invoices'
import type { OrdenCompra } from '@/finance/model/orders'
import type {
  AtributoVariante,
  CategoriaInventario,
  PriceHistoryEntry,
  Product,
  ProductoCampoCustom,
} from '@/finance/model/products'
import type {
  AjusteInventario,
  Almacen,
  MovimientoInventario,
  StockItem,
  TipoAlmacen,
} from '@/finance/model/stock'
import type { Proveedor } from '@/finance/model/suppliers'
import type { BankEntry } from '@/shell/catalogue/bankCatalogues'
import { collection } from '../core/records'

// What is charged.
export const invoices = collection<Invoice>('facturaciones', {
  defaults: {
    estado_aprobacion: 'pendiente',
    estado_cobro: 'pendiente',
    moneda: 'CLP',
    tipo_compra: 'contado',
  },
})
/**
 * Credit and debit notes share one store and are told apart by `tipo`; totals are written as
 * positive numbers, and the dashboard turns those of credit notes around.
 */
export const notes = collection<NotaCreditoDebito>('notas_credito_debito', { defaults: { moneda: 'CLP' } })
export const fiscalSettings = collection<PaisFiscalConfig>('configuraciones_fiscales', {
  defaults: { campos_adicionales: [] },
})
/**
 * Two states run side by side: `estado` for the document itself and `estado_aprobacion` for the
 * decision about it. A new one is a draft and undecided at once.
 */
export const budgets = collection<Budget>('presupuestos', {
  defaults: { estado: 'borrador', estado_aprobacion: 'pendiente', convertido: false },
})
export const proformas = collection<QuoteLikeDocument>('proformas', {
  defaults: { estado: 'borrador', estado_aprobacion: 'pendiente' },
})

// What is spent.
export const expenses = collection<Gasto>('gastos', {
  defaults: {
    moneda: 'CLP',
    estado: 'pendiente',
    estado_pago: 'pendiente',
    recurrente: false,
    media: [],
    facturas_pago: [],
    datos_adicionales: {},
  },
})
/**
 * The dashboard looks a category up by the expense's `categoria_id` and groups by its name, so
 * expenses of a category that can't be found still count, under a name of their own.
 */
export const expenseCategories = collection<CategoriaGasto>('categorias_gastos', {
  defaults: { activa: true, es_sistema: false, campos_adicionales: [] },
})
export const expenseNames = collection<NombreGasto>('nombres_gastos')
export const expenseKinds = collection<ExpenseKind>('tipos_gastos')
export const expenseAccounts = collection<ExpenseAccount>('cuentas_gastos')
export const suppliers = collection<Proveedor>('proveedores', { defaults: { activo: true } })
export const purchaseOrders = collection<OrdenCompra>('ordenes_compra', { defaults: { estado: 'emitida' } })

// Who decides, and what it is charged to.
export const approvalFlows = collection<FlujoAprobacion>('flujos_aprobacion', { defaults: { activo: true } })
export const decisions = collection<Decision>('decisiones_aprobacion')
export const costCentres = collection<CentroCosto>('centros_costos', { defaults: { activo: true } })

// Human resources keep salaries' accounts by them too.
export const banks = collection<BankEntry>('bancos')
/**
 * Has the same entry type as `banks` but a store of its own, so an id from one means nothing in
 * the other.
 */
export const accountKinds = collection<BankEntry>('tipos_cuenta_bancaria')

// What is sold and kept.
export const products = collection<Product>('productos', {
  defaults: { tipo: 'producto', variantes: [], stock_total: 0 },
})
export const units = collection<UnidadMedida>('unidades_medida', { defaults: { activo: true } })
export const stockCategories = collection<CategoriaInventario>('categorias_inventario', {
  defaults: { activo: true },
})
export const productFields = collection<ProductoCampoCustom>('campos_productos', {
  defaults: { opciones: [], es_requerido: false, aplica_a: 'ambos' },
})
export const variantAttributes = collection<AtributoVariante>('atributos_variantes')
export const priceHistory = collection<PriceHistoryEntry>('historial_precios')
export const warehouseKinds = collection<TipoAlmacen>('tipos_almacenes')
export const warehouses = collection<Almacen>('almacenes', { defaults: { activo: true } })
/**
 * One row for a product in a warehouse. A pair without a row has to be read as a quantity of 0, as
 * the stock tests do.
 */
export const stock = collection<StockItem>('inventario_stock', {
  defaults: { cantidad: 0, cantidad_reservada: 0, costo_promedio: 0 },
})
/**
 * The stock tests rebuild quantities and average costs from these rows alone, so they have to
 * agree with `stock` after each write.
 */
export const movements = collection<MovimientoInventario>('inventario_movimientos')
/**
 * A count begins under review. It bears on stock once it is applied, and no longer does when it is
 * annulled.
 */
export const adjustments = collection<AjusteInventario>('inventario_ajustes', {
  defaults: { estado: 'en_revision' },
})
