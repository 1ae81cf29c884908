/*
 * Fills the collections with a made-up service desk: contacts, terminals, incidents in many
 * states, tasks, a ticket and expense reports. demo runs the fill functions one after another;
 * addIncident and addClosed supply defaults that a draft can override. Times are counted back or
 * forward from the clock, so the data is equally fresh whenever it is loaded. Tasks, ticket and
 * reports point at incidents by fixed ids, so an id changed in one place has to be changed in the
 * others.
 */
import type { VisitWindows, WindowNumber } from '@/servicedesk/model/incident'
import { inDays, now } from '../core/clock'
import { dayIn } from '../core/days'
import { grant } from '../core/demo'
import { expenseReports, type StoredReport, worthOf } from './expenses/reports'
import { noteText } from './incidents/activities'
import { DEMO_SIGNATURE, demoMedia } from './incidents/demoMedia'
import { type Incident, incidents, type Visit } from './incidents/records'
import { DEMO_MERCHANTS } from './merchants/demoMerchants'
import { merchantContacts } from './merchants/records'
import { makeReceipt } from './receipts/receipts'
import { terminalSerials } from './serials/serials'
import { fieldTasks } from './tasks/fieldTasks'
import { providerTickets } from './tickets/records'
import { savedSignatures } from './visit/savedSignatures'

/**
 * These ids go into incidents, visits, tasks and reports alike; a different number here moves all
 * of that work to another account.
 */
const AGENT = 4
const MATIAS = 5
const JAVIERA = 6
/**
 * addClosed compares with these names to find out who made a visit, so the two must stay
 * different.
 */
const NAMES: Record<number, string> = {
  [MATIAS]: 'Matías Araya Huenchullán',
  [JAVIERA]: 'Javiera Pizarro Lagos',
}

const FELIPE = { id: AGENT, nombre: 'Felipe', apellido: 'Contreras Vidal' }
const CAMILA = { id: 3, nombre: 'Camila', apellido: 'Muñoz Paredes' }

/**
 * Takes fractions as well: 71.6 is 71 hours and 36 minutes ago. The ISO text sorts by time when
 * compared as text.
 */
const hoursAgo = (hours: number) => new Date(now() - hours * 3_600_000).toISOString()

/** An agreed time, so many days from today. */
const agreed = (window: WindowNumber, days: number, from: string, until: string): VisitWindows => ({
  [`fecha_agendamiento_${window}`]: dayIn(days),
  [`hora_inicio_${window}`]: from,
  [`hora_fin_${window}`]: until,
})

/**
 * changes holds bare kinds of change; addIncident turns them into full entries with id and time.
 */
type Draft = Partial<Incident> & { changes?: string[] }

/**
 * The order of the spreads decides: the merchant's fields come after the defaults, and the draft
 * comes last, so it can replace anything before it, even with null.
 */
function addIncident(id: number, number: string, merchantCode: string, { changes = [], ...draft }: Draft) {
  // The code has to be one of DEMO_MERCHANTS, or taking the merchant apart throws. contact is
  // split off because the incident keeps it as two flat fields, not as an object.
  const { contact, ...merchant } = DEMO_MERCHANTS.get(merchantCode)!
  // The changes lie one hour apart and end an hour ago: three of them get 3, 2 and 1 hours.
  const cambios = changes.map((tipo_cambio, index) => ({
    id: index + 1,
    tipo_cambio,
    created_at: hoursAgo(changes.length - index),
  }))
  // Number and age follow from the id: 101 becomes PV-70101 and was created 100.1 hours ago. Each
  // higher id is six minutes older unless the draft brings its own created_at.
  return incidents.create({
    id,
    incidente: number,
    ticket_qpl_interno: `PV-${70_000 + id}`,
    estado: 'coordinado',
    prioridad: 'media',
    estado_tecnico: 'asignado',
    agente_id: AGENT,
    tecnico_qpl_id: MATIAS,
    ...merchant,
    contacto_validado: contact.contacto,
    telefono_validado: contact.telefono,
    cambios,
    cues: [],
    multimedia: [],
    historial_visitas: { visitas: [] },
    created_at: hoursAgo(90 + id / 10),
    ...draft,
  })
}

/** Closed by its technician so many hours ago. */
function addClosed(id: number, number: string, merchant: string, hours: number, draft: Partial<Visit> = {}) {
  // These two are taken out with defaults because other fields of the visit depend on them.
  const { resultado = 'exitoso', cerrado_por_nombre = NAMES[MATIAS] } = draft
  // The id of whoever closed it is derived from the name, and every name but the second
  // technician's leads to MATIAS. A successful visit gets a serial made from the incident's id,
  // such as PX4106 for 106; any other result gets a remark and no serial.
  const visit: Visit = {
    numero_visita: 1,
    fecha_cierre: hoursAgo(hours),
    resultado,
    latitud: -33.4545,
    longitud: -70.601,
    cerrado_por_id: cerrado_por_nombre === NAMES[JAVIERA] ? JAVIERA : MATIAS,
    cerrado_por_nombre,
    observaciones: resultado === 'exitoso' ? '' : 'Local cerrado al llegar',
    series: resultado === 'exitoso' ? [`PX${4000 + id}`] : [],
    entrega: { nombre: 'Marta Ovalle', contacto: null, tipo: null },
    ...draft,
  }
  // The incident stays assigned to MATIAS even when the visit was JAVIERA's. That gives the
  // history its case of a visit made by one technician on an incident held by another. Creation
  // lies 70 hours before closing, so 10 hours gives 80.
  return addIncident(id, number, merchant, {
    estado: 'cerrado',
    resultado_cierre: resultado,
    estado_tecnico: 'finalizado',
    fecha_cierre: visit.fecha_cierre,
    historial_visitas: { visitas: [visit] },
    changes: ['tomar_ticket', 'en_sitio', 'cierre'],
    created_at: hoursAgo(hours + 70),
  })
}

/**
 * Incidents are created before the tasks and reports that refer to them. Of the roles here, only
 * the coordinator gets 'ver rendiciones', the permission with which the approval board shows
 * everybody's reports.
 */
export default function demo() {
  grant('Técnico', ['ver mi panel'])
  grant('Agente', ['ver incidentes'])
  grant('Coordinador', ['ver incidentes', 'ver rendiciones', 'aprobar rendiciones'])
  // The signature's own id is the technician's id.
  savedSignatures.create({ id: MATIAS, url: DEMO_SIGNATURE })
  for (const { codigo_comercio, contact } of DEMO_MERCHANTS.values()) {
    merchantContacts.create({
      codigo_comercio,
      ...contact,
      whatsapp: contact.telefono,
      validacion: 'validado',
    })
  }
  fillSerials()
  fillOpenWork()
  fillClosedWork()
  fillTasks()
  fillReports()
}

/**
 * The defaults describe a terminal in use, and more replaces them, as for the one withdrawn 20
 * days ago. PX1001 is also the validated serial of incident 103, so both must name merchant
 * C-1001.
 */
function fillSerials() {
  const add = (serie: string, codigo_comercio: string, more: object = {}) =>
    terminalSerials.create({ serie, codigo_comercio, valorizado: 89_900, retirada: false, ...more })
  add('PX1001', 'C-1001', { ddll: 'DDLL-88120' })
  add('PX1002', 'C-1001', { retirada: true, retirada_at: inDays(-20) })
  add('PX2001', 'C-2002')
}

function fillOpenWork() {
  // Only the second window is set, the case in which plannedTime in the work list has to fall back
  // on it.
  addIncident(101, 'QPL-20417', 'C-1002', { prioridad: 'critica', ...agreed(2, 0, '15:00:00', '18:00:00') })
  addIncident(102, 'QPL-20407', 'C-1006', {
    estado_tecnico: 'en_ruta',
    changes: ['tomar_ticket'],
    ...agreed(1, 0, '12:30:00', '14:00:00'),
  })
  // Two notes joined by a blank line, the older one first, as their times of three hours and one
  // hour ago show.
  addIncident(103, 'QPL-20418', 'C-1001', {
    comentarios: [
      noteText(FELIPE, 'El terminal quedó sin señal. La clienta ya lo reinició.', now() - 3 * 3_600_000),
      noteText(CAMILA, 'El técnico va en camino: avisar a la clienta.', now() - 3_600_000),
    ].join('\n\n'),
    estado_tecnico: 'en_sitio',
    prioridad: 'alta',
    changes: ['tomar_ticket', 'en_sitio'],
    series_validadas: 'PX1001',
    multimedia: demoMedia(),
    ...agreed(1, 0, '10:00:00', '12:30:00'),
  })
  // The state carries a second one in brackets; the work list passes such values through bareState
  // before it compares them.
  addIncident(104, 'QPL-20409', 'C-1005', {
    estado_tecnico: 'en_sitio [reparacion]',
    changes: ['tomar_ticket', 'en_sitio'],
    ...agreed(1, 0, '09:00:00', '11:00:00'),
  })
  // Uses all four windows: the first was yesterday, the day of the waiting visit, and the others
  // lie 1, 4 and 6 days ahead.
  addIncident(105, 'QPL-20402', 'C-1007', {
    estado_tecnico: 'en_espera',
    changes: ['tomar_ticket', 'en_sitio', 'visita_espera'],
    historial_visitas: {
      visitas: [
        {
          numero_visita: 1,
          fecha_cierre: hoursAgo(26),
          resultado: 'en_espera',
          cerrado_por_nombre: NAMES[MATIAS],
          observaciones: 'La encargada vuelve mañana con las llaves',
        },
      ],
    },
    ...agreed(1, -1, '10:00:00', '12:00:00'),
    ...agreed(2, 1, '10:00:00', '13:00:00'),
    ...agreed(3, 4, '10:00:00', '13:00:00'),
    ...agreed(4, 6, '15:00:00', '18:00:00'),
  })
  addIncident(109, 'QPL-20380', 'C-1009', { changes: ['cierre'], ...agreed(1, 1, '15:00:00', '17:00:00') })
  addIncident(110, 'QPL-20377', 'C-1010', {
    estado_tecnico: 'revisita',
    changes: ['visita_espera', 'en_sitio'],
    ...agreed(1, -2, '15:00:00', '17:00:00'),
  })
  addIncident(111, 'QPL-20375', 'C-1008', {
    estado_tecnico: 'revisita',
    horario_confirmado: 1,
    ...agreed(1, 3, '09:00:00', '13:00:00'),
  })
  // The nulls are needed to undo the validated address that comes with the merchant. Only the
  // plain comuna and region remain, so planned in the route planning has to take the region's name
  // from there.
  addIncident(112, 'QPL-20415', 'C-2002', {
    estado: 'buscando_datos',
    direccion_validada: null,
    numero_validado: null,
    comuna_validada: null,
    ciudad_validada: null,
    region_validada: null,
    comuna: { nombre: 'San Miguel' },
    region: { nombre: 'Metropolitana de Santiago' },
  })
  // Belongs to the other technician and has no task for MATIAS, so visitedIncident refuses it to
  // him.
  addIncident(113, 'QPL-20391', 'C-1009', {
    tecnico_qpl_id: JAVIERA,
    ...agreed(1, 0, '16:00:00', '18:00:00'),
  })
  // Hangs on incident 111, created just above and assigned to the same technician. It has no
  // changes yet.
  providerTickets.create({
    id: 501,
    numero_ticket: 'PRV-0501',
    qpl_incidente_id: 111,
    tecnico_id: MATIAS,
    estado: 'confirmado',
    estado_tecnico: 'asignado',
    cambios: [],
  })
}

function fillClosedWork() {
  // The receipt is made from the stored incident and its visit, so it can only be added by an
  // update afterwards. The first visit is sure to be there, as addClosed puts in exactly one.
  const closed = addClosed(106, 'QPL-20411', 'C-1004', 10)
  incidents.update(106, { cues: [makeReceipt(closed, closed.historial_visitas.visitas[0]!)] })
  // This closing and the next lie 24 minutes to either side of 72 hours ago.
  addClosed(107, 'QPL-20398', 'C-1008', 71.6)
  addClosed(108, 'QPL-20395', 'C-1005', 72.4, { resultado: 'sin_exito' })
  const merchants = [...DEMO_MERCHANTS.keys()]
  // Gives incidents 121 to 132, closed between 96 and 437 hours ago, with numbers falling from
  // QPL-20360 to QPL-20327. The remainder starts the merchants over when there are fewer than
  // twelve.
  for (let index = 0; index < 12; index++) {
    // A remainder of 0 picks JAVIERA, so visits 0, 3, 6 and 9 are hers. fillReports repeats this
    // rule and has to change along with it.
    const cerrado_por_nombre = NAMES[index % 3 ? MATIAS : JAVIERA]
    addClosed(
      121 + index,
      `QPL-${20_360 - index * 3}`,
      merchants[index % merchants.length]!,
      96 + index * 31,
      {
        resultado: index % 4 === 3 ? 'sin_exito' : 'exitoso',
        cerrado_por_nombre,
      },
    )
  }
}

/**
 * Every task goes to MATIAS and bears number 1 of its incident; more comes last and can replace
 * these defaults.
 */
function fillTasks() {
  const add = (id: number, incident: number, estado: string, more: object = {}) =>
    fieldTasks.create({
      id,
      numero_tarea: 1,
      qpl_incidente_id: incident,
      tecnico_id: MATIAS,
      nombre_tecnico: NAMES[MATIAS],
      subtipo: 'retiro_equipo',
      descripcion: 'Retirar el terminal y su cargador',
      estado,
      fecha_asignacion: hoursAgo(30),
      ...more,
    })
  // Task 103 belongs to incident 104 although an incident 103 exists. Ids repeat across kinds,
  // which is why the day's entries are keyed by kind and id together.
  add(103, 104, 'en_sitio', { fecha_programada: dayIn(0), hora_inicio: '09:00', hora_fin: '11:00' })
  add(201, 112, 'pendiente')
  add(202, 109, 'asignado', { fecha_programada: dayIn(1), subtipo: 'visita_tecnica' })
  add(203, 102, 'en_ruta', { fecha_programada: dayIn(0) })
  add(204, 105, 'en_espera', { fecha_programada: dayIn(-1) })
  // Closed 10 hours ago, like its incident 106. The serial inside the JSON text is the one
  // addClosed derives from that id.
  add(205, 106, 'finalizado', {
    resultado: 'exitoso',
    fecha_cierre: hoursAgo(10),
    datos_retiro: JSON.stringify({ series: ['PX4106'], fotos: [] }),
  })
  add(206, 110, 'reagendada', { fecha_programada: dayIn(2) })
}

/**
 * A trip has either a distance with both ends or a fare; the unused side holds zeros and empty
 * texts, and fillReports stores the empty ends as null.
 */
const TRIPS: [transport: string, from: string, to: string, kilometres: number, toll: number, fare: number][] =
  [
    ['auto', 'Huérfanos 1160, Santiago, Chile', 'Portugal 702, Santiago, Chile', 4.2, 0, 0],
    ['auto', 'Av. Pajaritos 3195, Maipú, Chile', 'Av. Irarrázaval 2401, Ñuñoa, Chile', 18.7, 1_240, 0],
    ['bus', '', '', 0, 0, 1_540],
    ['moto', 'Manuel Montt 318, Providencia, Chile', 'San Diego 1177, Santiago, Chile', 6.1, 0, 0],
    ['taxi_app', '', '', 0, 0, 8_900],
    ['auto', 'Av. Concha y Toro 26, Puente Alto, Chile', 'Av. Grecia 8600, Peñalolén, Chile', 21.4, 820, 0],
  ]

function fillReports() {
  // more is spread after the worth was worked out, so a changed amount passed there wouldn't alter
  // valor_total.
  const file = (id: number, incident: number, hours: number, more: Partial<StoredReport> = {}) => {
    // The id chooses the trip by its remainder: with six trips, report 1 takes the second and
    // report 6 the first.
    const [tipo_transporte, from, to, kilometros, monto_peaje, monto_viaje] = TRIPS[id % TRIPS.length]!
    // Kept as an object of its own because the same four values are both stored and handed to
    // worthOf, which keeps the total in step with them.
    const trip = { tipo_transporte, kilometros, monto_peaje, monto_viaje }
    expenseReports.create({
      id,
      user_id: MATIAS,
      qpl_incidente_id: incident,
      numero_visita: 1,
      tipo_rendicion: 'atencion',
      ...trip,
      direccion_inicio: from || null,
      direccion_fin: to || null,
      tiene_peaje: monto_peaje > 0,
      uso_autopista: monto_peaje > 0,
      valor_total: worthOf(trip),
      observaciones: '',
      evidencias: [],
      estado: 'pendiente',
      pagado: false,
      created_at: hoursAgo(hours),
      ...more,
    })
  }
  // Incident 106 gets two reports for the same visit, one for going there and one for the return.
  file(1, 106, 9)
  file(2, 106, 8, { tipo_rendicion: 'retorno', estado: 'aprobado' })
  // Reports 3 to 24 run over incidents 121 to 132 and start again at 121 with index 12. As 12 is
  // divisible by 3, the user still is the one who closed that incident's visit.
  for (let index = 0; index < 22; index++) {
    // Of five in a row one is pending, three are approved and one is rejected. Approved ones up to
    // index 8, namely 1, 2, 3, 6, 7 and 8, stay unpaid so that the board has money waiting.
    const estado = (['pendiente', 'aprobado', 'aprobado', 'aprobado', 'rechazado'] as const)[index % 5]!
    file(3 + index, 121 + (index % 12), 60 + index * 17, {
      user_id: index % 3 ? MATIAS : JAVIERA,
      tipo_rendicion: (['atencion', 'retorno', 'bodega'] as const)[index % 3]!,
      estado,
      pagado: estado === 'aprobado' && index > 8,
      motivo_rechazo: estado === 'rechazado' ? 'Falta la boleta del peaje' : null,
    })
  }
}
