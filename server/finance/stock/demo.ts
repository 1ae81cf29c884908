/*
 * Creates sample stock data: categories, warehouses and their kinds, products with price history,
 * movements and counts. Fixed ids tie it together, so the order of the lists decides what refers
 * to what. `demo` writes categories and warehouses first, then the products, and `fillStock` reads
 * those products back to move them. Deliveries, the transfer and the visits pass through `book`,
 * which works out quantities and average costs. A few stock rows and unfinished movements are
 * written directly, for states that `book` wouldn't produce.
 */
import type { Product } from '@/finance/model/products'
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { apply } from '../adjustments/counts'
import { MAY } from '../permissions'
import {
  adjustments,
  movements,
  priceHistory,
  productFields,
  products,
  stock,
  stockCategories,
  variantAttributes,
  warehouseKinds,
  warehouses,
} from '../records'
import { book } from './book'

/** Code, name, unit, sale price, purchase price, category. */
const GOODS = `
  ROL-080 | Rollo térmico 80 mm | caja | 18900 | 11900 | 5
  ROL-SUP | Rollo de doble copia | caja | 22400 | 14800 | 5
  CAR-USB | Cargador USB-C | unidad | 12900 | 6400 | 6
  CAR-DUO | Cargador doble de escritorio | unidad | 24900 | 13700 | 6
  CAB-USB | Cable USB-C de 1 m | unidad | 4900 | 1700 | 6
  SIM-PRE | Tarjeta SIM prepago | unidad | 2900 | 900 | 4
  SIM-M2M | Tarjeta SIM para equipos | unidad | 4500 | 1600 | 4
  RTR-4G | Router 4G | unidad | 69900 | 41200 | 4
  RTR-WIF | Router inalámbrico | unidad | 48900 | 27900 | 4
  BAT-200 | Batería para POS-200 | unidad | 16900 | 8800 | 3
  BAT-210 | Batería para POS-210 | unidad | 14900 | 7600 | 3
  PAN-200 | Pantalla para POS-200 | unidad | 38900 | 22100 | 3
  TEC-200 | Teclado para POS-200 | unidad | 9900 | 4300 | 3
  LEC-BAN | Lector de banda | unidad | 18900 | 9700 | 3
  LEC-CHI | Lector de chip | unidad | 21900 | 11800 | 3
  IMP-CAB | Cabezal de impresión | unidad | 27900 | 15600 | 3
  FUN-POS | Funda protectora | unidad | 7900 | 2900 | 3
  SOP-MES | Soporte de mesón | unidad | 15900 | 7200 | 3
  KIT-LIM | Kit de limpieza | unidad | 6900 | 2500 | 2
  ETI-INV | Etiquetas de inventario | caja | 8900 | 4100 | 2
  CIN-EMB | Cinta de embalaje | unidad | 1900 | 700 | 2
  CAJ-ENV | Caja de envío mediana | unidad | 1200 | 450 | 2
  BOL-AIR | Bolsa con aire | metro | 690 | 240 | 2
  PRE-SEG | Precinto de seguridad | unidad | 290 | 90 | 2
  ROL-AUT | Rollo autocopiativo | caja | 26900 | 17200 | 5
  ROL-044 | Rollo térmico 44 mm | caja | 15900 | 9800 | 5
  CAR-AUT | Cargador para vehículo | unidad | 9900 | 4100 | 6
  CAR-BAS | Base de carga POS-200 | unidad | 34900 | 19800 | 6
  CAB-RED | Cable de red de 3 m | unidad | 3900 | 1300 | 4
  CAB-SER | Cable serial a USB | unidad | 12900 | 6100 | 4
  SIM-IND | Tarjeta SIM industrial | unidad | 7900 | 3200 | 4
  ANT-EXT | Antena exterior | unidad | 29900 | 15700 | 4
  SWI-008 | Switch de 8 bocas | unidad | 24900 | 13900 | 4
  PAN-210 | Pantalla para POS-210 | unidad | 33900 | 18900 | 3
  TEC-210 | Teclado para POS-210 | unidad | 8900 | 3900 | 3
  TAP-BAT | Tapa de batería | unidad | 2900 | 800 | 3
  ROD-IMP | Rodillo de impresión | unidad | 5900 | 2100 | 3
  PAR-001 | Parlante interno | unidad | 4900 | 1700 | 3
  TOR-KIT | Juego de tornillos | unidad | 1900 | 500 | 3
  ADH-PRO | Adhesivos de procesadora | unidad | 390 | 110 | 2
  ALC-ISO | Alcohol isopropílico | unidad | 3900 | 1600 | 2
  PAÑ-MIC | Paño de microfibra | unidad | 1500 | 450 | 2
  GUA-ANT | Guantes antiestáticos | unidad | 4500 | 1900 | 2
  CAJ-GRA | Caja de envío grande | unidad | 1900 | 720 | 2
`
/**
 * The parent is the place in this list counted from one, because ids are given as index + 1: the 3
 * of Cargadores means Repuestos. The category column of `GOODS` counts the same way, so a new
 * category belongs at the end.
 */
const CATEGORIES: [name: string, code: string, parent: number | null, color: string][] = [
  ['Equipos', 'EQUIPOS', null, '#3B82F6'],
  ['Insumos', 'INSUMOS', null, '#22C55E'],
  ['Repuestos', 'REPUEST', 1, '#F59E0B'],
  ['Conectividad', 'CONECT', 1, '#8B5CF6'],
  ['Papel', 'PAPEL', 2, '#14B8A6'],
  ['Cargadores', 'CARGAD', 3, '#EC4899'],
]
const SERVICES = [
  'Instalación en sucursal',
  'Capacitación de cajeros',
  'Configuración remota',
  'Retiro de equipo',
]

export default function demo() {
  for (const [index, [nombre, codigo, parent_id, color]] of CATEGORIES.entries())
    stockCategories.create({ id: index + 1, nombre, codigo, parent_id, color, activo: true })
  for (const [index, [slug, nombre, color]] of [
    ['principal', 'Principal', '#3B82F6'],
    ['secundario', 'Secundario', '#6B7280'],
    ['transito', 'Tránsito', '#F59E0B'],
    ['devolucion', 'Devolución', '#EF4444'],
    ['camioneta', 'Camioneta', '#14B8A6'],
  ].entries())
    warehouseKinds.create({ id: index + 1, slug: slug!, nombre: nombre!, color: color! })
  // `tipo` holds the slug of a warehouse kind created above. `fillStock` names the warehouses by
  // id: 1 and 2 take deliveries, 3 takes returns.
  for (const [index, [nombre, codigo, tipo, direccion]] of [
    ['Bodega Central', 'BOD-001', 'principal', 'Av. Américo Vespucio 1501, Pudahuel'],
    ['Bodega Concepción', 'BOD-002', 'secundario', 'Camino a Penco 2500, Concepción'],
    ['Devoluciones', 'DEV-001', 'devolucion', null],
    ['Camioneta Norte', 'CAM-001', 'camioneta', null],
  ].entries())
    warehouses.create({
      id: index + 1,
      nombre: nombre!,
      codigo: codigo!,
      tipo: tipo!,
      direccion: direccion ?? null,
      responsable_id: 83,
      responsable_nombre: 'Marcos Leyton Cabrera',
      activo: true,
    })
  // These names and values have to match the `atributos` that `fillProducts` gives its variants,
  // letter for letter.
  variantAttributes.create({ nombre: 'Color', valores: ['Negro', 'Blanco', 'Azul'] })
  variantAttributes.create({ nombre: 'Largo', valores: ['1 m', '2 m', '3 m'] })
  productFields.create({
    nombre: 'Garantía',
    tipo: 'select',
    opciones: ['3 meses', '6 meses', '1 año'],
    es_requerido: false,
    aplica_a: 'producto',
  })
  productFields.create({
    nombre: 'Peso',
    tipo: 'number',
    opciones: [],
    es_requerido: false,
    aplica_a: 'producto',
    unidad_medida: 'kg',
    grupo: 'Medidas',
  })

  // Has to come before `fillStock`, which moves whatever goods it finds in the records.
  fillProducts()
  fillStock()
  grant('Bodeguero', [
    MAY.seeInventory,
    MAY.seeStock,
    MAY.seeProducts,
    MAY.seeMovements,
    MAY.seeAdjustments,
    MAY.seeWarehouses,
    MAY.seeStockCategories,
    MAY.writeStock,
  ])
}

function fillProducts() {
  // Runs before the goods below are created, so it touches just the products that were there
  // already. Their total goes back to 0 until stock is booked.
  for (const { id, tipo } of products.all())
    products.update(id, { categoria_id: tipo === 'producto' ? 1 : null, stock_minimo: 10, stock_total: 0 })
  const black = { atributos: { Color: 'Negro', Largo: '1 m' }, stock: 12, activo: true }
  const white = { atributos: { Color: 'Blanco', Largo: '2 m' }, stock: 7, activo: true }
  // Trimming the whole text first drops the line breaks at both ends, which would otherwise become
  // products without a code.
  for (const [index, line] of GOODS.trim().split('\n').entries()) {
    const [codigo = '', nombre = '', unidad_medida = '', price, cost, category] = line
      .split('|')
      .map(cell => cell.trim())
    // The total of 19 further down is the 12 and 7 of the two variants. Once `fillStock` has
    // booked deliveries, `withStock` adds up the warehouses instead of showing it.
    const hasVariants = codigo === 'CAB-USB' || codigo === 'FUN-POS'
    const product = products.create({
      id: 101 + index,
      codigo,
      codigo_barras: `780${String(7_700_400_100 + index * 13)}`,
      nombre,
      tipo: 'producto',
      unidad_medida,
      precio_unitario: Number(price),
      precio_compra: Number(cost),
      categoria_id: Number(category),
      stock_minimo: 15,
      stock_maximo: index % 5 === 0 ? 45 : null,
      variantes: hasVariants
        ? [
            { id: 1, nombre: 'Negro / 1 m', sku: `${codigo}-N1`, ...black },
            { id: 2, nombre: 'Blanco / 2 m', sku: `${codigo}-B2`, ...white },
          ]
        : [],
      stock_total: hasVariants ? 19 : 0,
    })
    // The index decides who gets a price change: products at even positions do, the others keep
    // one price throughout.
    notePrices(product, index)
  }
  // Ids start at 201, well clear of the goods, which count up from 101. Being of type `servicio`,
  // these are passed over by `fillStock`.
  for (const [index, nombre] of SERVICES.entries())
    products.create({
      id: 201 + index,
      codigo: `SRV-${index + 10}`,
      nombre,
      tipo: 'servicio',
      unidad_medida: 'hora',
      precio_unitario: 28_000 + index * 4_000,
      variantes: [],
      stock_total: 0,
    })
}

function notePrices({ id, precio_unitario }: Product & { id: number }, turn: number) {
  const now = precio_unitario ?? 0
  const usuario = 'Rodrigo Soto Maldonado'
  const entry = { producto_id: id, campo: 'precio_unitario', variante: null, usuario }
  const at = (days: number) => `${dayIn(days)}T13:20:00.000Z`
  const isChanged = turn % 2 === 0
  // A price of 18900 that changed started at 17577, which is 93 percent of it, rounded.
  const before = isChanged ? Math.round(now * 0.93) : now
  priceHistory.create({ ...entry, precio_anterior: null, precio_nuevo: before, fecha: at(-88) })
  // The change has to fall after the first entry at day -88. The last even position among the
  // goods is 42, which gives day -62; from 68 on the order would turn around.
  if (isChanged)
    priceHistory.create({ ...entry, precio_anterior: before, precio_nuevo: now, fecha: at(-20 - turn) })
}

/** Three months of deliveries, transfers and visits, all through the books. */
function fillStock() {
  // The slices and remainders below go by position in this list, which also holds goods that
  // existed before `GOODS` was added.
  const goods = products.where({ tipo: 'producto' })
  const line = ({ id, precio_compra }: Product & { id: number }, cantidad: number) => ({
    producto_id: id,
    cantidad,
    costo_unitario: precio_compra ?? null,
  })
  const entry = { almacen_origen_id: null, almacen_destino_id: null, creador_id: 83 }
  // Each product is delivered twice, in turns three apart: position 4 comes in turns 1 and 4.
  // Quantities run from 20 to 49, so the third line of a delivery has 20 + 14 = 34. Turn 4 goes to
  // warehouse 2, which leaves a third of the goods with a single delivery in warehouse 1.
  for (let turn = 0; turn < 6; turn++)
    book({
      ...entry,
      tipo: 'entrada',
      fecha: dayIn(-88 + turn * 14),
      motivo: `Guía de despacho ${4100 + turn}`,
      almacen_destino_id: turn === 4 ? 2 : 1,
      items: goods.filter((_, at) => at % 3 === turn % 3).map((one, at) => line(one, 20 + ((at * 7) % 30))),
    })
  // Booked after all deliveries although its date lies before the last one: `book` goes by the
  // order of booking, not by `fecha`. Warehouse 1 must already hold the 8 of each product, or
  // `book` throws.
  book({
    ...entry,
    tipo: 'transferencia',
    fecha: dayIn(-30),
    motivo: 'Reposición de Concepción',
    almacen_origen_id: 1,
    almacen_destino_id: 2,
    items: goods.slice(6, 12).map(one => line(one, 8)),
  })
  // Turns 0 to 2 take 6, 7 and 8 of five products each from warehouse 1, and turn 3 brings 9 of
  // each into warehouse 3. Positions 10 and 11 lose the most, 8 here and 8 in the transfer. That
  // stays under the 20 or more delivered, so no shortage is refused.
  for (let turn = 0; turn < 4; turn++)
    book({
      ...entry,
      tipo: turn === 3 ? 'devolucion' : 'salida',
      fecha: dayIn(-12 + turn * 4),
      motivo: turn === 3 ? 'Equipos que volvieron' : `Visitas a terreno ${turn + 1}`,
      almacen_origen_id: turn === 3 ? null : 1,
      almacen_destino_id: turn === 3 ? 3 : null,
      items: goods.slice(turn * 5, turn * 5 + 5).map(one => line(one, 6 + turn)),
    })
  // One shelf was emptied, and one product left before its delivery was written down.
  const [emptied, owed] = stock.where({ almacen_id: 1 })
  if (emptied) stock.update(emptied.id, { cantidad: 0 })
  // Set directly because `book` refuses an ordinary exit that would leave less than nothing.
  if (owed) stock.update(owed.id, { cantidad: -3 })
  // Not booked, since `book` would move stock and mark them `completado`. `settle` replays
  // completed movements alone, so these never weigh into quantities or costs. The number goes by
  // the count of movements: after eleven booked into empty records, the first is MOV-00012.
  for (const estado of ['borrador', 'confirmado', 'cancelado'])
    movements.create({
      ...entry,
      numero: `MOV-${String(movements.count() + 1).padStart(5, '0')}`,
      tipo: 'entrada',
      estado,
      fecha: dayIn(-1),
      motivo: 'Pedido en camino',
      almacen_destino_id: 1,
      items: goods.slice(0, 3).map(one => line(one, 10)),
    })

  // Read side by side with `REASONS` by index, so both lists need the same length.
  const STATES = ['en_revision', 'aplicado', 'rechazado', 'aprobado', 'borrador', 'en_revision', 'aplicado']
  const REASONS = ['conteo_fisico', 'merma', 'vencimiento', 'robo', 'donacion', 'correccion', 'otro']
  for (const [index, estado] of STATES.entries()) {
    // Skips the first two rows, whose quantities were just overwritten. Each count takes three
    // rows and shares one with the next: 2 to 4, then 4 to 6. Reading the stock anew in each round
    // lets a count start from what an applied one left behind.
    const rows = stock.where({ almacen_id: 1 }).slice(index * 2 + 2, index * 2 + 5)
    // The first line is counted as recorded, the second with 2 more, the third with 2 less but not
    // below 0: 30 of each becomes 30, 32 and 28. One meant to end as `aplicado` is stored as
    // `en_revision` first, because `apply` is what carries it out.
    const count = adjustments.create({
      numero: `AJU-${String(index + 1).padStart(5, '0')}`,
      tipo: REASONS[index]!,
      fecha: dayIn(-60 + index * 9),
      almacen_id: 1,
      estado: estado === 'aplicado' ? 'en_revision' : estado,
      descripcion: 'Conteo del pasillo 3',
      motivo_rechazo: estado === 'rechazado' ? 'Falta contar la repisa de arriba.' : null,
      items: rows.map(({ producto_id, cantidad, costo_promedio }, at) => ({
        producto_id,
        cantidad_sistema: cantidad,
        cantidad_contada: at === 1 ? cantidad + 2 : Math.max(0, cantidad - at),
        costo_unitario: costo_promedio,
      })),
      creador_id: 83,
    })
    if (estado === 'aplicado') apply(count, 2)
  }
}
