/*
 * Fills the demo company with suppliers, gives its approved expenses purchase orders in varied
 * states, and then sets up a small Argentine company with one expense. The suppliers have to come
 * first, because an order is made only for an expense that has one. Expenses must exist before
 * this runs, or there is nothing to order.
 */
import { companies as tenants } from '../../accounts/companies/records'
import { asTenant } from '../../core/context'
import { dayIn } from '../../core/days'
import { currencies } from '../../crm/records'
import { orderFor } from '../orders/orders'
import { costCentres, expenseCategories, expenseNames, expenses, purchaseOrders, suppliers } from '../records'

/** Legal name, trade name, RUT, line of business, contact, phone. */
const SUPPLIERS = `
  Combustibles del Pacífico S.A. | PacíficoGas | 96.512.300-1 | Combustibles | Marta Leiva | +56223457001
  Repuestos POS SpA | RepoPOS | 77.210.994-K | Repuestos electrónicos | Iván Cerda | +56223457002
  Arriendos Irarrázaval Ltda. | | 76.330.112-5 | Arriendo de oficinas | Sofía Prat | +56223457003
  Papelera Cordillera S.A. | Cordipapel | 96.774.510-3 | Papelería | Luis Jaque | +56223457004
  Telefonía Austral SpA | Austral Móvil | 77.001.220-8 | Telecomunicaciones | Ana Bórquez | +56223457005
  Autopistas Centrales S.A. | | 96.990.041-2 | Peajes | Mesa de ayuda | +56223457006
  Taller Mecánico Ñuñoa EIRL | Taller Ñuñoa | 76.882.431-7 | Mantención de vehículos | Pedro Ñanco | +56223457007
  Hotelería del Sur Ltda. | Hoteles Bío Bío | 76.115.903-4 | Alojamiento | Carla Ruiz | +56223457008
`

export default function demo() {
  // Trimming the whole text first drops the blank lines at both ends, which would otherwise become
  // suppliers without a name.
  for (const [index, line] of SUPPLIERS.trim().split('\n').entries()) {
    const [razon_social = '', nombre_fantasia, rut, giro, nombre_contacto, telefono] = line
      .split('|')
      .map(cell => cell.trim())
    // The ids are fixed by position, from 1 to 8, so other demo records can refer to them. An
    // empty trade name is stored as null. The seventh supplier is inactive, so that state can be
    // seen too.
    suppliers.create({
      id: index + 1,
      razon_social,
      nombre_fantasia: nombre_fantasia || null,
      rut,
      giro,
      nombre_contacto,
      telefono,
      email: `ventas${index + 1}@proveedores.test`,
      activo: index !== 6,
      creador_id: 2,
    })
  }
  // Approved expenses have their orders, now that it is known who they go to.
  const STATES = ['emitida', 'enviada', 'recibida', 'cancelada']
  // Expenses without a supplier are skipped but still count towards the 24, so there may be fewer
  // orders than that.
  for (const expense of expenses.where({ estado: 'aprobado' }).slice(0, 24)) {
    if (!expense.proveedor_id) continue
    orderFor(expense, 2)
    // The order is looked up by its expense after orderFor has run, and passed over if there is
    // none. The remainder of its id spreads the states: order 5 gives 1, which is enviada.
    const order = purchaseOrders.first({ gasto_id: expense.id })
    if (order)
      purchaseOrders.update(order.id, {
        estado: STATES[order.id % STATES.length],
        fecha_emision: expense.fecha,
      })
  }
  const argentine = tenants.first({ nombre_empresa: 'Cuyo Servicios SRL' })
  // Runs as the other tenant, so what it creates belongs to that company and not to the one filled
  // above.
  if (argentine) asTenant(argentine.id, spendInArgentina)
}

/** What expenses need there, and one with the supplier's voucher. */
function spendInArgentina() {
  // Only the peso becomes the default currency; the dollar is merely enabled.
  for (const [codigo, simbolo, nombre] of [
    ['ARS', '$', 'Peso argentino'],
    ['USD', 'US$', 'Dólar'],
  ] as const)
    currencies.create({ codigo, simbolo, nombre, es_default: codigo === 'ARS', habilitado: true })
  // Name, category, centre and supplier are created before the expense, which needs their ids.
  const name = expenseNames.create({ nombre: 'Materiales', color: '#3B82F6' })
  const category = expenseCategories.create({ nombre: 'Compras', codigo: 'COMPRAS', icono: '🛒' } as never)
  const centre = costCentres.create({ codigo: 'OPE', nombre: 'Operaciones', moneda: 'ARS', activo: true })
  const supplier = suppliers.create({
    razon_social: 'Ferretería Godoy Cruz SRL',
    rut: '30-70555444-2',
    activo: true,
  })
  // The voucher's figures agree with each other: 10% off 80,000 is 8,000, which leaves 72,000
  // taxable, and 21% of that is 15,120. Whoever changes one has to change the others. The amount
  // itself is the one before discount and tax.
  expenses.create({
    nombre_item: 'Cable y fichas',
    nombre_gasto_id: name.id,
    categoria_id: category.id,
    centro_costo_id: centre.id,
    proveedor_id: supplier.id,
    monto: 80_000,
    moneda: 'ARS',
    tipo_cambio: 1,
    fecha: dayIn(-3),
    recurrente: false,
    datos_adicionales: {},
    media: [],
    facturas_pago: [],
    estado: 'pendiente',
    estado_pago: 'pendiente',
    condicion_iva_proveedor: 'responsable_inscripto',
    tipo_comprobante_fiscal: 'Factura A',
    punto_venta: '0003',
    numero_comprobante: '00001284',
    descuento_porcentaje: 10,
    descuento_monto: 8_000,
    subtotal_gravado: 72_000,
    iva_21: 15_120,
  })
}
