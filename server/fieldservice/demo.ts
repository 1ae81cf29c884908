import { communes } from '../accounts/geography/records'
import { inDays } from '../core/clock'
import { dayIn, momentOf } from '../core/days'
import { grant } from '../core/demo'
import { users } from '../core/staff'
import { technicianCoverage } from './coverage'
import {
  changeFieldTicket,
  clients,
  dynamicFields,
  equipmentTypes,
  type FieldTicket,
  openFieldTicket,
  serviceCategories,
  servicePointContacts,
  servicePoints,
  services,
  ticketTypes,
} from './records'
import { giveZone } from './zones'

const COORDINATOR = 3
const MATIAS = 5
const JAVIERA = 6

/** Name, client, reference code, street, number, latitude and longitude where they are known. */
const POINTS: [
  name: string,
  client: number,
  code: string,
  street: string,
  number: string,
  commune: string,
  place?: [number, number],
][] = [
  ['Sucursal Providencia', 1, 'BAN-014', 'Av. Providencia', '2124', 'Providencia', [-33.4243, -70.6112]],
  ['Sucursal Maipú', 1, 'BAN-022', 'Av. Pajaritos', '3120', 'Maipú', [-33.4853, -70.7468]],
  ['Farmacia Plaza Ñuñoa', 2, 'FAR-003', 'Irarrázaval', '3470', 'Ñuñoa', [-33.4547, -70.5957]],
  ['Farmacia Alameda', 2, 'FAR-007', 'Alameda', '1340', 'Santiago'],
  ['Bodega Pudahuel', 3, 'LOG-001', 'Camino La Farfana', '400', 'Pudahuel', [-33.4471, -70.7899]],
  ['Local de temporada', 3, 'LOG-009', '', '', 'Viña del Mar'],
]

const OUTCOMES: {
  title: string
  state: string
  priority: string
  point: number
  tech?: number
  day: number
}[] = [
  { title: 'Terminal no imprime', state: 'asignado', priority: 'alta', point: 1, tech: MATIAS, day: 0 },
  { title: 'Cambio de lector de chip', state: 'en_ruta', priority: 'media', point: 2, tech: MATIAS, day: 0 },
  { title: 'Caja sin conexión', state: 'asignado', priority: 'critica', point: 3, tech: MATIAS, day: 0 },
  { title: 'Instalar dos terminales', state: 'asignado', priority: 'baja', point: 5, tech: MATIAS, day: 1 },
  { title: 'Mantención de mesón', state: 'en_espera', priority: 'media', point: 4, tech: MATIAS, day: 2 },
  { title: 'Pantalla quebrada', state: 'en_sitio', priority: 'alta', point: 1, tech: JAVIERA, day: 0 },
  { title: 'Retiro de equipo', state: 'pausado', priority: 'media', point: 2, tech: JAVIERA, day: 1 },
  { title: 'Red lenta en cajas', state: 'pendiente', priority: 'critica', point: 4, day: 1 },
  { title: 'Configurar cierre de caja', state: 'pendiente', priority: 'media', point: 6, day: 3 },
  {
    title: 'Cambio de batería',
    state: 'resuelto_exitoso',
    priority: 'media',
    point: 3,
    tech: MATIAS,
    day: -1,
  },
  {
    title: 'Visita sin encargado',
    state: 'resuelto_sin_exito',
    priority: 'baja',
    point: 5,
    tech: JAVIERA,
    day: -2,
  },
  { title: 'Solicitud repetida', state: 'cancelado', priority: 'baja', point: 1, day: -3 },
  { title: 'Recambio anual', state: 'cerrado', priority: 'media', point: 2, tech: MATIAS, day: -8 },
]

/** A company that repairs and installs equipment at its clients' sites, in the middle of a working day. */
export default function demo() {
  const fill = <Entry extends object>(records: { create: (entry: never) => unknown }, entries: Entry[]) => {
    for (const [index, entry] of entries.entries()) records.create({ id: index + 1, ...entry } as never)
  }
  fill(serviceCategories, [
    { nombre: 'Medios de pago', icono: '💳', color: '#3B82F6', orden: 1, activo: true },
    { nombre: 'Redes', icono: '📡', color: '#10B981', orden: 2, activo: true },
    {
      nombre: 'Terminales fijos',
      icono: '🧾',
      color: '#8B5CF6',
      orden: 1,
      activo: true,
      categoria_padre_id: 1,
    },
  ])
  fill(services, [
    { categoria_id: 1, nombre: 'Soporte de terminales', orden: 1, activo: true },
    { categoria_id: 2, nombre: 'Redes de sucursal', orden: 2, activo: true },
    { categoria_id: 1, nombre: 'Instalaciones', orden: 3, activo: true },
  ])
  fill(equipmentTypes, [
    { nombre: 'Terminal con impresora', fabricante: 'Nexgo', modelo: 'N86', orden: 1, activo: true },
    { nombre: 'Terminal de bolsillo', fabricante: 'Nexgo', modelo: 'N5', orden: 2, activo: true },
    { nombre: 'Punto de acceso', fabricante: 'Ubiquiti', modelo: 'U6', orden: 3, activo: true },
  ])
  fill(ticketTypes, [
    { servicio_id: 1, nombre: 'Falla de equipo', prioridad: 'alta', tipos_equipo_ids: [1, 2] },
    { servicio_id: 1, nombre: 'Mantención', prioridad: 'media', tipos_equipo_ids: [1] },
    { servicio_id: 2, nombre: 'Corte de red', prioridad: 'critica', tipos_equipo_ids: [3] },
    { servicio_id: 3, nombre: 'Instalación nueva', prioridad: 'baja', tipos_equipo_ids: [1, 2, 3] },
  ])
  const field = { requerido: false, orden: 1, opciones: [] as string[] }
  fill(dynamicFields, [
    {
      ...field,
      tipo_ticket_id: 1,
      nombre: 'codigo_error',
      etiqueta: 'Código de error',
      tipo: 'text',
      momento_uso: 'creacion_coordinador',
      ayuda: 'El que muestra la pantalla',
    },
    {
      ...field,
      tipo_ticket_id: 1,
      nombre: 'sintomas',
      etiqueta: 'Síntomas',
      tipo: 'checkbox',
      momento_uso: 'creacion_coordinador',
      opciones: ['No enciende', 'No imprime', 'No lee tarjetas'],
      orden: 2,
    },
    {
      ...field,
      tipo_ticket_id: 1,
      nombre: 'causa',
      etiqueta: 'Causa encontrada',
      tipo: 'select',
      momento_uso: 'cierre',
      requerido: true,
      opciones: ['Equipo', 'Red', 'Uso'],
    },
    {
      ...field,
      tipo_ticket_id: 2,
      nombre: 'proxima',
      etiqueta: 'Próxima mantención',
      tipo: 'date',
      momento_uso: 'cierre_exitoso',
    },
    {
      ...field,
      tipo_ticket_id: 3,
      nombre: 'proveedor',
      etiqueta: 'Proveedor de Internet',
      tipo: 'radio',
      momento_uso: 'informacion',
      opciones: ['Fibra', 'Móvil'],
    },
    {
      ...field,
      tipo_ticket_id: 4,
      nombre: 'equipos',
      etiqueta: 'Cantidad de equipos',
      tipo: 'number',
      momento_uso: 'creacion_coordinador',
      requerido: true,
    },
  ])
  fill(clients, [
    { nombre: 'Banco Austral', razon_social: 'Banco Austral S.A.' },
    { nombre: 'Farmacias del Valle', razon_social: 'Farmacias del Valle SpA' },
    { nombre: 'Logística Pehuén', razon_social: 'Pehuén Logística Limitada' },
  ])
  fill(
    servicePoints,
    POINTS.map(([nombre, cliente_id, codigo_referencia, direccion, numero_direccion, commune, place]) => ({
      nombre,
      cliente_id,
      codigo_referencia,
      direccion,
      numero_direccion,
      comuna_id: communes.first({ nombre: commune })?.id ?? null,
      latitud: place?.[0] ?? null,
      longitud: place?.[1] ?? null,
    })),
  )
  fill(
    servicePointContacts,
    POINTS.map(([, , code], index) => ({
      punto_servicio_id: index + 1,
      nombre_completo: ['Paula Vidal', 'Andrés Toro', 'Marta Ríos', 'Iván Peña', 'Luis Cid', 'Elisa Mena'][
        index
      ]!,
      cargo: 'Encargado de local',
      es_principal: true,
      datos: [
        { tipo: 'telefono', valor: `+569812340${index}0` },
        { tipo: 'email', valor: `${code.toLowerCase()}@cliente.test` },
      ],
    })),
  )
  fillPlaces()
  fillTickets()
  grant('Coordinador', [
    'ver coordinador field service',
    'ver tickets field service',
    'editar tickets field service',
    'ver rendiciones field service',
    'ver configuración field service',
    'editar configuración field service',
    'crear plantillas ot field service',
    'ver categorías field service',
    'ver servicios field service',
    'ver tipos de equipo field service',
    'ver campos field service',
    'ver zonas field service',
    'ver cobertura field service',
    'ver mapa field service',
    'ver recorridos field service',
    'configurar gps field service',
  ])
  grant('Técnico', [
    'ver panel técnico field service',
    'ver jornada field service',
    'ver rutas field service',
    'ver historial field service',
  ])
}

function fillPlaces() {
  for (const [names, zone] of [
    [['Santiago', 'Providencia', 'Ñuñoa', 'Las Condes'], 'cercana'],
    [['Maipú', 'Pudahuel', 'San Bernardo'], 'lejana'],
    [['Isla de Pascua', 'Cabo de Hornos'], 'extrema'],
  ] as const) {
    for (const nombre of names) {
      const commune = communes.first({ nombre })
      if (commune) giveZone(commune.id, zone)
    }
  }
  const capital = communes.first({ nombre: 'Santiago' })
  if (!capital) return
  const everywhere = { servicio_id: null, id_region: capital.region_id, activo: true }
  technicianCoverage.create({ ...everywhere, user_id: MATIAS, id_comuna: null, prioridad: 1 })
  technicianCoverage.create({ ...everywhere, user_id: JAVIERA, id_comuna: capital.id, prioridad: 2 })
}

function fillTickets() {
  const coordinator = users.findOrFail(COORDINATOR)
  for (const [index, { title, state, priority, point, tech, day }] of OUTCOMES.entries()) {
    const type = 1 + (index % 4)
    const site = servicePoints.findOrFail(point)
    const ticket = openFieldTicket(coordinator, {
      titulo: title,
      descripcion: 'Avisar al encargado antes de llegar.',
      estado: 'pendiente',
      prioridad: priority,
      servicio_id: ticketTypes.findOrFail(type).servicio_id,
      tipo_ticket_id: type,
      tipo_equipo_id: 1 + (index % 3),
      equipo_serie: `FS${40_100 + index * 7}`,
      cliente_id: site.cliente_id,
      punto_servicio_id: point,
      ubicacion_descripcion: index % 2 ? 'Segundo piso, caja 4' : null,
      coordinador_id: COORDINATOR,
      fecha_agendada: momentOf(dayIn(day), `1${index % 8}:00`),
      campos_dinamicos: {},
      historial: [],
      historial_visitas: [],
      created_at: inDays(day - 2),
    })
    const changes: Partial<FieldTicket> = { estado: state, tecnico_id: tech ?? null }
    const result = {
      resuelto_exitoso: 'exitoso',
      resuelto_sin_exito: 'sin_exito',
      cerrado: 'exitoso',
      en_espera: 'en_espera',
    }[state]
    if (result && tech) {
      const { nombre, apellido } = users.findOrFail(tech)
      const isDone = result === 'exitoso'
      const cue = isDone ? { numero_cue: `FS-${7000 + index}` } : null
      changes.historial_visitas = [
        {
          numero_visita: 1,
          resultado: result,
          fecha_cierre: inDays(Math.min(day, 0)),
          tecnico_datos: { id: tech, nombre: `${nombre} ${apellido}` },
          series: isDone ? [{ serie: ticket.equipo_serie, modelo: 'N86' }] : [],
          nombre_entrega: isDone ? 'Paula Vidal' : null,
          contacto_entrega: isDone ? '+56981234000' : null,
          tipo_contacto: 'telefono',
          motivo_cierre: isDone ? null : 'El encargado no estaba',
          fotos: [],
          cue,
        },
      ]
      changes.cue = cue
      if (result !== 'en_espera') changes.fecha_cierre = inDays(Math.min(day, 0))
    }
    changeFieldTicket(coordinator, ticket, changes, {
      accion: tech ? 'tecnico_asignado' : 'estado_cambiado',
      descripcion: tech ? 'Se asignó un técnico' : 'Cambió el estado',
    })
  }
}
