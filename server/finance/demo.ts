/*
 * Creates products, one budget and five invoices, with totals calculated from their lines.
 * Products come first, because budget lines read them back from the records; invoice lines take
 * theirs from the PRODUCTS table instead. The companies of the CRM have to exist by then, since
 * addInvoice copies the customer's details from them. Dates count from today, so the invoices are
 * equally old whenever the demo is filled.
 */
import { budgetTotals } from '@/finance/model/budgetTotals'
import type { InvoiceLine } from '@/finance/model/invoices'
import { dayIn } from '../core/days'
import { companies } from '../crm/records'
import { budgets, invoices, products } from './records'

const PRODUCTS: [code: string, name: string, unit: string, price: number, cost: number, stock: number][] = [
  ['POS-200', 'Terminal de pago con impresora', 'unidad', 189_000, 121_000, 42],
  ['POS-210', 'Terminal de pago de bolsillo', 'unidad', 74_900, 48_500, 8],
  ['RED-010', 'Antena inalámbrica de techo', 'unidad', 96_000, 61_200, 31],
  ['INS-RED', 'Cable de red categoría 6', 'metro', 890, 410, 1_250],
  ['ROL-057', 'Rollo térmico 57 mm', 'caja', 12_400, 7_900, 0],
  ['SRV-VIS', 'Visita técnica', 'hora', 32_000, 0, 0],
]

/** What is sold, offered and charged; the customers are those of the CRM. */
export default function demo() {
  for (const [
    index,
    [codigo, nombre, unidad_medida, precio_unitario, precio_compra, stock],
  ] of PRODUCTS.entries()) {
    // The barcode is built from the position: index 1 gives 7804512300107.
    products.create({
      id: index + 1,
      codigo,
      codigo_barras: `780${String(4_512_300_100 + index * 7)}`,
      nombre,
      tipo: codigo.startsWith('SRV') ? 'servicio' : 'producto',
      unidad_medida,
      precio_unitario,
      precio_compra,
      variantes: [],
      stock_total: stock,
    })
  }
  // The same terms go into the budget and into budgetTotals, so its totals can't differ from its
  // lines.
  const terms = {
    moneda: 'CLP',
    items: [budgetLine(1, 3, 26), budgetLine(2, 4, 900), budgetLine(3, 6, 40)],
    impuesto_porcentaje: 19,
  }
  budgets.create({
    id: 1,
    numero: 'PRE-0001',
    titulo: 'Red inalámbrica de 80 habitaciones',
    crm_deal_id: 3,
    fecha_emision: dayIn(-4),
    dias_validez: 30,
    fecha_vencimiento: dayIn(26),
    ...terms,
    ...budgetTotals(terms),
    estado: 'enviado',
    estado_aprobacion: 'aprobado',
    convertido: false,
  })
  // Day -45 falls due at -15 and was paid at -40; the second, at day -35, fell due five days ago
  // and is still unpaid.
  addInvoice(1, 1, -45, 'aprobado', 'cobrado', [invoiceLine(0, 10)])
  addInvoice(2, 2, -35, 'aprobado', 'pendiente', [invoiceLine(5, 12)])
  addInvoice(3, 1, -3, 'en_aprobacion', 'pendiente', [invoiceLine(4, 6), invoiceLine(5, 1)])
  addInvoice(4, 3, -12, 'aprobado', 'parcial', [invoiceLine(2, 26), invoiceLine(3, 900)])
  addInvoice(5, 2, -9, 'aprobado', 'pendiente', [invoiceLine(1, 2), invoiceLine(4, 1)])
}

/**
 * Takes a product id, which starts at 1: budgetLine(1, 3, 26) is the antenna.
 */
function budgetLine(id: number, productId: number, cantidad: number) {
  const { codigo, nombre, unidad_medida, precio_unitario } = products.findOrFail(productId)
  return {
    id,
    producto_id: productId,
    codigo,
    descripcion: nombre,
    cantidad,
    unidad_medida: unidad_medida ?? 'unidad',
    precio_unitario: precio_unitario ?? 0,
    descuento_porcentaje: 0,
    impuesto_adicional_porcentaje: 0,
    notas: '',
  }
}

/**
 * Takes a position in PRODUCTS, which starts at 0, so the same antenna is 2 here and 3 in a budget
 * line.
 */
function invoiceLine(product: number, cantidad: number): InvoiceLine {
  const [codigo, descripcion, unidad_medida, precio_unitario] = PRODUCTS[product]!
  const discounts = { descuento_porcentaje: 0, descuento_monto: 0 }
  const argentine = { alicuota_iva: '', codigo_operacion: '' }
  return { codigo, descripcion, unidad_medida, cantidad, precio_unitario, ...discounts, ...argentine }
}

function addInvoice(
  id: number,
  customer: number,
  day: number,
  estado_aprobacion: string,
  estado_cobro: string,
  items: InvoiceLine[],
) {
  const { rut, giro, direccion, comuna, email } = companies.findOrFail(customer)
  // For invoice 1, 10 × 189_000 is 1_890_000, tax 359_100 and total 2_249_100.
  const subtotal = items.reduce((sum, { cantidad, precio_unitario }) => sum + cantidad * precio_unitario, 0)
  const impuesto_monto = Math.round(subtotal * 0.19)
  const total = subtotal + impuesto_monto
  // A state missing from this table, such as 'pendiente', gives undefined and so an empty list of
  // payments. Invoice 4 has a total of 3_923_430 and 1_569_372 paid.
  const paid = { cobrado: total, parcial: Math.round(total * 0.4) }[estado_cobro]
  const fecha_pago = dayIn(day + 5)
  invoices.create({
    id,
    numero_factura: `F-${1200 + id}`,
    pais_id: 1,
    fecha_emision: dayIn(day),
    fecha_vencimiento: dayIn(day + 30),
    crm_empresa_id: customer,
    rut,
    giro,
    direccion,
    comuna,
    email,
    tipo_compra: 'contado',
    moneda: 'CLP',
    descuento_global_porcentaje: 0,
    descuento_global_monto: 0,
    impuesto_porcentaje: 19,
    subtotal,
    impuesto_monto,
    total,
    items,
    estado_aprobacion,
    estado_cobro,
    fecha_cobro: estado_cobro === 'cobrado' ? fecha_pago : null,
    pagos: paid ? [{ ...PAYMENT, id: 1, fecha_pago, monto_pagado: paid }] : [],
  })
}

const PAYMENT = {
  comentario: '',
  tipo_pago: 'parcial',
  metodo_pago: 'transferencia',
  moneda_pago: 'CLP',
  monto_pago: null,
} as const
