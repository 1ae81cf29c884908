/*
 * Creates 81 expenses: one fixed purchase of today and 80 that run through KINDS in turn, each a
 * little older than the one before. The turn number decides what varies, from state and account to
 * who asked, so the demo comes out alike each time apart from its dates. Decided expenses also get
 * an entry in their approval history, written in the name of user 2.
 */
import type { Gasto } from '@/finance/model/expenses'
import { listedTotal } from '@/finance/model/rowTotal'
import { sum } from '@/lib/amounts'
import { dayIn } from '../../core/days'
import { users } from '../../core/staff'
import { expenses } from '../records'
import { expenseApprovals } from './records'

/**
 * A kind without amount has its sum worked out from the lists in its data; one with amount keeps
 * that figure.
 */
type Kind = Pick<Gasto, 'nombre_item' | 'categoria_id' | 'nombre_gasto_id' | 'proveedor_id'> & {
  centre: number
  data: (turn: number) => Record<string, unknown>
  amount?: number
}

const KINDS: Kind[] = [
  {
    nombre_item: 'Visita a terreno en Rancagua',
    categoria_id: 1,
    nombre_gasto_id: 2,
    proveedor_id: 6,
    centre: 2,
    data: turn => ({
      direccion_inicio: 'Av. Apoquindo 4501, Las Condes',
      direccion_destino: 'Av. Cachapoal 120, Rancagua',
      distancia_km: 92.4,
      tipo_servicio: 'Instalación',
      tiene_peaje: true,
      monto_peaje: 6_200,
      transportes: [
        { medio: 'auto propio', detalle: 'Ida y vuelta', monto: 38_000 + turn * 500 },
        { medio: 'taxi', detalle: 'Del taller al cliente', monto: 7_500 },
      ],
    }),
  },
  {
    nombre_item: 'Repuestos de terminales',
    categoria_id: 2,
    nombre_gasto_id: 4,
    proveedor_id: 2,
    centre: 2,
    data: turn => ({
      items: [
        { producto: 'Lector de banda', cantidad: 4 + (turn % 3), precio_unitario: 18_900 },
        { producto: 'Batería', cantidad: 10, precio_unitario: 9_400 },
      ],
      solicitante: '3',
    }),
  },
  {
    nombre_item: 'Arriendo de oficina',
    categoria_id: 4,
    nombre_gasto_id: 6,
    proveedor_id: 3,
    centre: 4,
    data: () => ({}),
    amount: 1_650_000,
  },
  {
    nombre_item: 'Telefonía de terreno',
    categoria_id: 3,
    nombre_gasto_id: 5,
    proveedor_id: 5,
    centre: 3,
    data: () => ({ numero_cliente: '884512-3' }),
    amount: 214_000,
  },
  {
    nombre_item: 'Papelería del mes',
    categoria_id: 2,
    nombre_gasto_id: 3,
    proveedor_id: 4,
    centre: 4,
    data: () => ({ items: [{ producto: 'Resma carta', cantidad: 12, precio_unitario: 4_190 }] }),
  },
  {
    nombre_item: 'Combustible de camionetas',
    categoria_id: 5,
    nombre_gasto_id: 1,
    proveedor_id: 1,
    centre: 2,
    data: () => ({ patente: 'KXRT-42' }),
    amount: 286_000,
  },
  {
    nombre_item: 'Licencias de diseño',
    categoria_id: 3,
    nombre_gasto_id: 5,
    proveedor_id: null,
    centre: 5,
    data: () => ({ numero_cliente: 'VEL-2201' }),
    amount: 240,
  },
  {
    nombre_item: 'Mantención de camioneta',
    categoria_id: 5,
    nombre_gasto_id: 4,
    proveedor_id: 7,
    centre: 2,
    data: () => ({ patente: 'JHPB-18' }),
    amount: 372_000,
  },
]

/** The newest still wait; older ones are paid, and one in nine was rejected. */
function statesOf(turn: number): Pick<Gasto, 'estado' | 'estado_pago'> {
  // Turns 3 and 7 are en_aprobacion, the other seven of the first nine are pendiente.
  if (turn < 9) return { estado: turn % 4 === 3 ? 'en_aprobacion' : 'pendiente', estado_pago: 'pendiente' }
  // First 9, then 18 and so on up to 72. Tested before the last line, or these turns would come
  // out approved; payment starts at turn 25.
  if (turn % 9 === 0) return { estado: 'rechazado', estado_pago: 'pendiente' }
  return { estado: 'aprobado', estado_pago: turn > 24 ? 'pagado' : 'pendiente' }
}

/** Five months of purchases; the technician asked for every third. */
export default function demo() {
  const admin = users.find(2)
  // Dated today, so it falls into the current month at any time: 1_280_000 against the 900_000 of
  // centre 5. Id 81 leaves 1 to 80 to the loop.
  expenses.create({
    id: 81,
    nombre_item: 'Estand en la feria de comercio',
    nombre_gasto_id: 6,
    categoria_id: 4,
    centro_costo_id: 5,
    monto: 1_280_000,
    moneda: 'CLP',
    tipo_cambio: 1,
    fecha: dayIn(0),
    recurrente: false,
    datos_adicionales: {},
    media: [],
    facturas_pago: [],
    estado: 'pendiente',
    estado_pago: 'pendiente',
    creador_id: 2,
  })
  for (let turn = 0; turn < 80; turn++) {
    // Eight kinds take turns. centre, data and amount are taken out because the record has other
    // names for them; the rest is spread into it as it stands.
    const { centre, data, amount, ...names } = KINDS[turn % KINDS.length]!
    const datos_adicionales = data(turn)
    const states = statesOf(turn)
    // Its 240 are dollars: at 950 they count as 228_000 pesos.
    const isDollars = names.nombre_item === 'Licencias de diseño'
    // At turn 0 the trip costs 38_000 + 7_500 for its transport and 6_200 of tolls, 51_700 in all.
    // The last turn, 79, lies 150 days back.
    const expense = expenses.create({
      id: turn + 1,
      ...names,
      ...states,
      centro_costo_id: centre,
      tipo_gasto_id: 1,
      cuenta_gasto_id: (turn % 3) + 1,
      monto: amount ?? sum([listedTotal(datos_adicionales), Number(datos_adicionales.monto_peaje)]),
      moneda: isDollars ? 'USD' : 'CLP',
      tipo_cambio: isDollars ? 950 : 1,
      fecha: dayIn(-Math.floor(turn * 1.9)),
      recurrente: names.categoria_id === 4,
      frecuencia_recurrencia: names.categoria_id === 4 ? 'mensual' : null,
      meses_recurrencia: names.categoria_id === 4 ? 12 : null,
      datos_adicionales,
      media: [],
      facturas_pago: [],
      numero_factura_pago: states.estado_pago === 'pagado' ? `FC-${8000 + turn}` : null,
      creador_id: turn % 3 === 0 ? 3 : 2,
    })
    if (!admin) continue
    // An expense in en_aprobacion gets an approval too: somebody has agreed, and it still waits
    // for more.
    if (states.estado === 'rechazado')
      expenseApprovals.note(admin, expense.id, 'rechazado', 'Falta la boleta: vuelve a pedirla.')
    else if (states.estado === 'aprobado') expenseApprovals.note(admin, expense.id, 'aprobado', null, 1)
    else if (states.estado === 'en_aprobacion') expenseApprovals.note(admin, expense.id, 'aprobado', null, 1)
  }
}
