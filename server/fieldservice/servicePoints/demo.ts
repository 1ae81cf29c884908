/*
 * Fills the field service with demonstration data. It first completes clients and sites that must
 * already exist, then adds portal people, stock, prices and planned activities, and at the end
 * gives two roles their permissions. Ids are fixed because later rows refer to earlier ones by
 * number: locations come before equipment, and equipment before movements. Dates are counted from
 * today, so the data looks current whenever it is loaded.
 */
import { regions } from '../../accounts/geography/records'
import { dayIn, momentOf } from '../../core/days'
import { grant } from '../../core/demo'
import { hashPassword } from '../../core/passwords'
import { MAY } from '../permissions'
import { fieldPortalPeople } from '../portal/customers'
import {
  activities,
  clients,
  equipment,
  equipmentFields,
  equipmentHistory,
  ratePrices,
  rates,
  servicePoints,
  stockLocations,
  stockMovements,
} from '../records'

const BRANDS = ['Nexgo', 'Ingenico', 'Ubiquiti']
const MODELS = ['N86', 'Move 5000', 'U6']
const STATES = ['disponible', 'asignado', 'en_transito', 'en_mantenimiento', 'enviado', 'devuelto', 'baja']
const CONDITIONS = ['nuevo', 'bueno', 'bueno', 'regular', 'malo']

/** People of three sites, equipment with its places, prices, and work that is planned around today. */
export default function demo() {
  // The address is picked by client id, 1 to 3, from a list of three; a client with id 4 would get
  // none.
  for (const client of clients.all())
    clients.update(client.id, {
      activo: true,
      direccion: ['Bandera 140, Santiago', 'Irarrázaval 3470, Ñuñoa', 'Camino La Farfana 400, Pudahuel'][
        client.id - 1
      ],
      telefono: `+5622450010${client.id}`,
      horario_atencion: 'Lun-Vie 9:00-18:00',
      crm_empresa_id: client.id,
    })
  // Sites with odd ids get special opening hours for one day and even ones an empty list, so both
  // cases can be seen.
  for (const point of servicePoints.all())
    servicePoints.update(point.id, {
      activo: true,
      documento: `76.330.1${point.id}2-5`,
      horarios:
        point.id % 2 ? [{ dia_semana: 6, hora_apertura: '10:00', hora_cierre: '14:00', cerrado: false }] : [],
      notas: [{ id: 1, nota: 'El estacionamiento está por la calle de atrás.', contacto_id: null }],
    })
  // Hashed once outside the loop, so the three people share one password.
  const password = hashPassword(process.env.DEMO_PASSWORD ?? 'velora-demo')
  // Ids run from 2 to 4, leaving 1 free. These rows go straight into the collection, past the
  // checks of the portal user form, so they must be complete themselves.
  for (const [index, [nombre, apellido, site, role, chats]] of (
    [
      ['Tomás', 'Araneda', 3, 2, true],
      ['Beatriz', 'Lillo', 1, 1, true],
      ['Óscar', 'Pinilla', 5, 2, false],
    ] as const
  ).entries())
    fieldPortalPeople.create({
      id: index + 2,
      id_empresa_pertenece: 2,
      nombre,
      apellido,
      email: `local${index + 2}@velora.test`,
      telefono: `+5697700130${index + 2}`,
      cargo: role === 1 ? 'Jefa de Local' : 'Cajero',
      password,
      punto_servicio_id: site,
      rol_id: role,
      chat_habilitado: chats,
      notificaciones_email: true,
      activo: true,
    })
  fillInventory()
  fillRates()
  fillActivities()
  grant('Coordinador', [
    MAY.seeClients,
    MAY.seeSites,
    MAY.seePortalUsers,
    MAY.seeRates,
    MAY.editRates,
    MAY.seeInventory,
    MAY.editInventory,
  ])
  grant('Bodeguero', [MAY.seeInventory, MAY.editInventory])
}

function fillInventory() {
  const places: [name: string, kind: string, site?: number][] = [
    ['Bodega Central Santiago', 'bodega_central'],
    ['Bodega Sur', 'bodega'],
    ['Farmacia Plaza Ñuñoa', 'punto_servicio', 3],
    ['Banco Austral', 'cliente'],
    ['En camino', 'transito'],
  ]
  // Gives ids 1 to 5 in the order of the list. Equipment and movements below point to these
  // numbers, so a new place belongs at the end.
  for (const [index, [nombre, tipo, punto]] of places.entries())
    stockLocations.create({
      id: index + 1,
      nombre,
      tipo,
      direccion: index === 0 ? 'Av. Américo Vespucio 1501, Pudahuel' : null,
      punto_servicio_id: punto ?? null,
      responsable_id: index === 0 ? 83 : null,
      activo: true,
    })
  // Tied to equipment type 3 alone.
  equipmentFields.create({
    id: 1,
    nombre: 'direccion_mac',
    etiqueta: 'Dirección MAC',
    tipo: 'text',
    tipo_equipo_id: 3,
    requerido: false,
    opciones: [],
    orden: 1,
    activo: true,
  })
  // Tied to no type: every piece created below carries a value for it, whatever its type. Its id 2
  // is the key in valores.
  equipmentFields.create({
    id: 2,
    nombre: 'proveedor',
    etiqueta: 'Proveedor',
    tipo: 'select',
    tipo_equipo_id: null,
    requerido: false,
    opciones: ['Compra', 'Arriendo', 'Comodato', 'Garantía'],
    orden: 2,
    activo: true,
  })
  // The remainders mix the properties: turn 7 stands at place 3 and is of type 2. Every ninth
  // piece, such as turn 8, has no place. The first 20 are available, which the movements rely on;
  // from turn 20 on the state runs through STATES, starting there with 'baja'.
  for (let turn = 0; turn < 42; turn++) {
    const place = (turn % 5) + 1
    const piece = equipment.create({
      id: turn + 1,
      codigo_interno: `INV-${(0x1a2b3c00 + turn * 977).toString(16).toUpperCase()}`,
      tipo_equipo_id: (turn % 3) + 1,
      marca: BRANDS[turn % 3],
      modelo: MODELS[turn % 3],
      numero_serie: `SN${70_000 + turn * 31}`,
      estado: turn < 20 ? 'disponible' : STATES[turn % STATES.length]!,
      condicion: CONDITIONS[turn % CONDITIONS.length]!,
      ubicacion_id: turn % 9 === 8 ? null : place,
      fecha_ingreso: dayIn(-90 + turn),
      valores: { 2: 'Compra' },
    })
    // The first step of each piece, from nowhere to its place. It has to be written before the
    // movements add theirs.
    equipmentHistory.create({
      equipo_id: piece.id,
      accion: 'Registro',
      de_id: null,
      a_id: piece.ubicacion_id ?? null,
      usuario_id: 83,
    })
  }
  // Needs the finished loop, since it takes the first twelve pieces.
  fillMovements()
}

/** Four that have happened, one of them taken back: each piece stands where the last one left it. */
function fillMovements() {
  // Places are ids from fillInventory; null stands for outside the company's places. The last
  // column is the state in which the pieces are left.
  const kinds: [kind: string, label: string, from: number | null, to: number | null, estado: string][] = [
    ['ingreso', 'Ingreso', null, 2, 'disponible'],
    ['transferencia', 'Transferencia', 1, 2, 'disponible'],
    ['egreso', 'Egreso', 1, null, 'enviado'],
    ['devolucion', 'Devolución', 4, 2, 'devuelto'],
  ]
  for (const [index, [tipo, accion, from, to, estado]] of kinds.entries()) {
    const isUndone = tipo === 'egreso'
    // Three pieces per movement without overlap: 0 to 2, 3 to 5, 6 to 8 and 9 to 11. So no
    // movement disturbs the result of another.
    const pieces = equipment.all().slice(index * 3, index * 3 + 3)
    // Numbers are padded to six digits, as in MEQ-000001, and the dates lie 20, 15, 10 and 5 days
    // back. The number returned is repeated in the history as its remark.
    const { numero_documento } = stockMovements.create({
      id: index + 1,
      numero_documento: `MEQ-${String(index + 1).padStart(6, '0')}`,
      tipo,
      estado: isUndone ? 'anulado' : 'completado',
      origen_id: from,
      destino_id: to,
      guia_despacho_numero: index % 2 ? null : `GD-${5100 + index}`,
      fecha: dayIn(-20 + index * 5),
      usuario_id: 83,
      items: pieces.map(({ id, codigo_interno }) => ({
        equipo_id: id,
        codigo: codigo_interno,
        ubicacion_id: from,
        estado: 'disponible',
      })),
    })
    for (const { id } of pieces) {
      const done = { equipo_id: id, observacion: numero_documento, usuario_id: 83 }
      equipmentHistory.create({ ...done, accion, de_id: from, a_id: to })
      // Taking a movement back adds a second, reversed entry and leaves the first, so the history
      // shows both.
      if (isUndone) equipmentHistory.create({ ...done, accion: 'Anulación', de_id: to, a_id: from })
      // After the undone movement the pieces stand at its origin and keep their state; after the
      // others they take the destination and the new state.
      equipment.update(id, isUndone ? { ubicacion_id: from } : { ubicacion_id: to, estado })
    }
  }
}

function fillRates() {
  const base = { tipo_ticket_id: 1, vigencia_desde: dayIn(-60), activo: true } as const
  rates.create({ id: 1, ...base, nombre: 'Visita estándar', tipo: 'fija', monto: 32_000, moneda: 'CLP' })
  rates.create({ id: 2, ...base, nombre: 'Soporte por hora', tipo: 'por_hora', monto: 45.5, moneda: 'USD' })
  // The first four regions get three zones each and the fifth only the nearest, 13 rows in all.
  // The second region's 'extrema' costs 28,000 + 4,000 + 18,000 = 50,000 and pays the technician
  // 24,000. The very first row costs 0, so a free visit is shown too.
  for (const [place, { id }] of regions.all().slice(0, 5).entries())
    for (const [index, zona] of (['cercana', 'lejana', 'extrema'] as const).entries())
      if (place < 4 || index === 0)
        ratePrices.create({
          tarifa_id: 1,
          region_id: id,
          zona,
          es_precio_base: true,
          monto: place === 0 && index === 0 ? 0 : 28_000 + place * 4_000 + index * 9_000,
          pago_tecnico: 14_000 + index * 5_000,
        })
  // Surcharges on rate 1: they name no region or zone, and each carries one condition of its own,
  // such as at least 6 pieces of equipment.
  const more = { tarifa_id: 1, es_precio_base: false } as const
  ratePrices.create({
    ...more,
    tipo_cobro: 'por_equipo',
    cantidad_equipos_min: 6,
    monto: 8_000,
    descripcion: 'Recargo por equipo adicional a partir del 6',
  })
  ratePrices.create({
    ...more,
    tipo_cobro: 'fijo',
    horario: 'fuera_horario',
    monto: 15_000,
    descripcion: 'Recargo por atención fuera de horario',
  })
  ratePrices.create({
    ...more,
    tipo_cobro: 'fijo',
    sla_resultado: 'vencido',
    monto: 5_000,
    descripcion: 'Ajuste por SLA vencido',
  })
}

function fillActivities() {
  const titles = [
    'Mantención preventiva',
    'Inspección de red',
    'Cambio de baterías',
    'Capacitación de cajeros',
  ]
  for (let turn = 0; turn < 24; turn++) {
    // One day is crowded.
    const day = dayIn(turn < 6 ? 4 : -10 + turn * 2)
    // Turn 7 also lands four days ahead, so that day holds seven activities. Their hours, 9 to 14
    // and 16, don't clash.
    activities.create({
      titulo: titles[turn % titles.length]!,
      descripcion: 'Avisar al encargado antes de llegar.',
      fecha_programada: momentOf(day, `${String(9 + (turn % 8)).padStart(2, '0')}:00`),
      estado: day < dayIn(0) ? 'completada' : 'programada',
      prioridad: ['baja', 'media', 'alta', 'critica'][turn % 4]!,
      tipo: turn % 2 ? 'mantención' : 'inspección',
      punto_servicio_id: turn % 4 === 3 ? 1 : 3,
      tecnico_id: 5,
    })
  }
}
