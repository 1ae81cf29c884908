/*
 * Seeds the demo with budgets and, from the same offers, proformas. Each row of OFFERS becomes one
 * record of both kinds: the terms go through budgetTotals once, and the result is spread into
 * both, so their amounts agree. It reads the deals while running, so those have to be there first
 * for a budget to be tied to one.
 */
import { budgetTotals, expiryDate } from '@/finance/model/budgetTotals'
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { deals } from '../../crm/records'
import { MAY } from '../permissions'
import { budgets, proformas } from '../records'

const line = (id: number, descripcion: string, cantidad: number, precio_unitario: number, discount = 0) => ({
  id,
  producto_id: null,
  codigo: '',
  descripcion,
  cantidad,
  unidad_medida: 'unidad',
  precio_unitario,
  descuento_porcentaje: discount,
  impuesto_adicional_porcentaje: 0,
  notas: '',
})

const OFFERS: [
  title: string,
  state: string,
  approval: string,
  currency: string,
  day: number,
  price: number,
][] = [
  ['Renovación de terminales', 'aceptado', 'aprobado', 'CLP', -20, 189_000],
  ['Mesa de ayuda anual', 'enviado', 'aprobado', 'UF', -12, 38.5],
  ['Cableado de sucursal', 'borrador', 'pendiente', 'CLP', -2, 96_000],
  ['Equipos en dólares', 'enviado', 'pendiente', 'USD', -50, 420],
  ['Retiro de equipos', 'rechazado', 'rechazado', 'CLP', -31, 24_900],
]

export default function demo() {
  const known = deals.all()
  for (const [index, [titulo, estado, estado_aprobacion, moneda, day, price]] of OFFERS.entries()) {
    // The second line costs two units of the first: at 189,000 the start-up is charged at 378,000.
    const items = [line(1, titulo, 12, price, 5), line(2, 'Puesta en marcha', 1, price * 2)]
    const terms = { moneda, items, descuento_global_porcentaje: index === 0 ? 5 : 0, impuesto_porcentaje: 19 }
    // With no deals the index is 0 and finds nothing, so crm_deal_id ends up null.
    const deal = known[(index + 3) % Math.max(1, known.length)]
    const shared = {
      titulo,
      fecha_emision: dayIn(day),
      dias_validez: 30,
      fecha_vencimiento: expiryDate(dayIn(day), 30),
      ...terms,
      ...budgetTotals(terms),
      estado_aprobacion,
      creador_id: 2,
    }
    budgets.create({
      id: 201 + index,
      numero: `PRE-${String(201 + index).padStart(4, '0')}`,
      crm_deal_id: deal?.id ?? null,
      estado,
      // The first one became an invoice.
      convertido: index === 0,
      ...shared,
    })
    // The two kinds spell their states differently; 'borrador' is missing from the map and comes
    // out of the fallback.
    proformas.create({
      id: index + 1,
      numero: `PRO-${String(index + 1).padStart(4, '0')}`,
      crm_empresa_id: index + 1,
      estado: { aceptado: 'aprobada', enviado: 'enviada', rechazado: 'rechazada' }[estado] ?? 'borrador',
      ...shared,
    })
  }
  grant('Facturación', [MAY.approveBudgets])
}
