/** Who may do what in finance. Each menu entry opens with its own; writing takes more. */
export const MAY = {
  seeInvoices: 'ver facturaciones',
  writeInvoices: 'gestionar facturaciones',
  seeTaxDocuments: 'ver facturacion electronica',
  seeExpenses: 'ver gastos',
  writeExpenses: 'gestionar gastos',
  /** Makes and opens one's own expenses, nobody else's. */
  seeOwnExpenses: 'ver mis compras',
  seeOrders: 'ver ordenes de compra',
  seeBudgets: 'ver presupuestos',
  seeProformas: 'ver proformas',
  /** Proformas too. */
  writeBudgets: 'gestionar presupuestos',
  approveBudgets: 'aprobar presupuestos',
  seeSuppliers: 'ver proveedores',
  seeCategories: 'ver categorias de gastos',
  seeCostCentres: 'ver centros de costos',
  seeFlows: 'ver flujos de aprobacion',
  /** Decides who approves, and who says that money has moved. */
  writeFlows: 'gestionar flujos de aprobacion',
  configureAlerts: 'configurar alertas de facturas',
  seeReports: 'ver reportes finanzas',
  seeUnits: 'ver unidades de medida',

  seeInventory: 'ver inventario',
  seeStock: 'ver stock',
  seeProducts: 'ver productos',
  seeMovements: 'ver movimientos de inventario',
  seeAdjustments: 'ver ajustes de inventario',
  seeWarehouses: 'ver almacenes',
  seeStockCategories: 'ver categorias de inventario',
  /** Products, warehouses, deliveries and counts. */
  writeStock: 'gestionar inventario',
  /** A count changes the stock only once somebody else has looked at it. */
  applyAdjustments: 'aprobar ajustes inventario',
} as const

/** For lists that whoever sees them need not be able to change. */
export const writing = (write: string) => ({
  create: write,
  store: write,
  edit: write,
  update: write,
  destroy: write,
})

/** Of suppliers, categories and cost centres. */
export const WRITING = writing(MAY.writeExpenses)
