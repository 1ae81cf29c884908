import type { Budget } from '@/finance/model/budgets'
import type { Invoice } from '@/finance/model/invoices'
import type { Product } from '@/finance/model/products'
import { collection } from '../core/records'

export const invoices = collection<Invoice>('facturaciones', {
  defaults: {
    estado_aprobacion: 'borrador',
    estado_cobro: 'pendiente',
    moneda: 'CLP',
    tipo_compra: 'contado',
  },
})
export const budgets = collection<Budget>('presupuestos', {
  defaults: { estado: 'borrador', estado_aprobacion: 'pendiente', convertido: false },
})
export const products = collection<Product>('productos', {
  defaults: { tipo: 'producto', variantes: [], stock_total: 0 },
})
