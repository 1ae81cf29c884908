import { orderFor } from '../orders/orders'
import { expenses, purchaseOrders, suppliers } from '../records'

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
  for (const [index, line] of SUPPLIERS.trim().split('\n').entries()) {
    const [razon_social = '', nombre_fantasia, rut, giro, nombre_contacto, telefono] = line
      .split('|')
      .map(cell => cell.trim())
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
  for (const expense of expenses.where({ estado: 'aprobado' }).slice(0, 24)) {
    if (!expense.proveedor_id) continue
    orderFor(expense, 2)
    const order = purchaseOrders.first({ gasto_id: expense.id })
    if (order)
      purchaseOrders.update(order.id, {
        estado: STATES[order.id % STATES.length],
        fecha_emision: expense.fecha,
      })
  }
}
