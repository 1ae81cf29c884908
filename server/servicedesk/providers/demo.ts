import { now } from '../../core/clock'
import { dayIn, momentOf } from '../../core/days'
import { grant } from '../../core/demo'
import { personName } from '../../core/staff'
import { incidents, type Visit } from '../incidents/records'
import { DEMO_SHOPS } from '../merchants/demoShops'
import { copiedFrom, merchantOf } from '../merchants/records'
import { MAY } from '../permissions'
import { takeBack, terminalSerials } from '../serials/serials'
import { type ProviderTicket, providers, providerTickets } from '../tickets/records'

const FIRST = 20_000
const AGENT = 4
const RICARDO = 82

const slot = (days: number, hora_inicio: string, hora_fin: string) => ({
  fecha: dayIn(days),
  hora_inicio,
  hora_fin,
})
const hoursAgo = (hours: number) => new Date(now() - hours * 3_600_000).toISOString()

const STATES: Partial<ProviderTicket>[] = [
  { estado: 'pendiente_confirmacion', prioridad: 'alta' },
  { estado: 'pendiente_confirmacion' },
  { estado: 'confirmado', horario_seleccionado: 1 },
  {
    estado: 'rechazado',
    motivo_rechazo: 'Ese día no hay camioneta en la zona',
    horario_propuesto_1: slot(5, '09:00', '12:00'),
    horario_propuesto_2: slot(6, '15:00', '18:00'),
  },
  {
    estado: 'agendado',
    horario_alternativo_aceptado: 1,
    horario_propuesto_1: JSON.stringify(slot(1, '10:00', '12:00')),
  },
  { estado: 'en_sitio', horario_seleccionado: 2, estado_tecnico: 'en_sitio', prioridad: 'critica' },
  {
    estado: 'completado',
    horario_seleccionado: 1,
    estado_tecnico: 'finalizado',
    datos_retiro: { series: ['QX20006'], fotos: [], cantidad_equipos: '1', fecha_retiro: '' },
  },
  {
    estado: 'atendido',
    horario_seleccionado: 1,
    estado_tecnico: 'finalizado',
    observaciones: 'El local estaba cerrado por inventario',
  },
  { estado: 'cancelado' },
]

/** Two providers, and tickets of theirs in every state. */
export default function demo() {
  providers.create({ id: 1, nombre: 'Retiros del Maipo SpA', usuarios: [RICARDO] })
  providers.create({ id: 2, nombre: 'Logística Biobío Ltda.', usuarios: [] })
  grant('Proveedor', [MAY.seeProviderTickets])
  for (const [index, state] of STATES.entries()) addTicket(index, 1, state)
  for (const [index, state] of STATES.slice(0, 3).entries()) addTicket(STATES.length + index, 2, state)
}

function addTicket(index: number, id_proveedor: number, state: Partial<ProviderTicket>) {
  const id = FIRST + index
  const merchant = merchantOf(DEMO_SHOPS[(index * 5 + 3) % 52]!)!
  const window = state.horario_seleccionado ?? null
  const isOver = state.estado_tecnico === 'finalizado'
  const isSuccess = state.estado === 'completado'
  const first = isOver ? -1 : 1
  const offered = {
    fecha_hora_1: slot(first, '09:00', '13:00'),
    fecha_hora_2: slot(first + 1, '15:00', '18:00'),
  }
  const agreed = window === 2 ? offered.fecha_hora_2 : offered.fecha_hora_1
  const resultado = isSuccess ? 'exitoso' : 'sin_exito'
  const fecha_cierre = isOver ? momentOf(agreed.fecha, '11:40') : null
  const visit: Visit = {
    numero_visita: 1,
    fecha_cierre,
    resultado,
    cerrado_por_id: RICARDO,
    cerrado_por_nombre: personName(RICARDO) ?? '',
    observaciones: state.observaciones ?? '',
    series: isSuccess ? [`QX${id}`] : [],
  }
  const incident = incidents.create({
    ...copiedFrom(merchant),
    id: id + 1000,
    incidente: `QPL-${id + 9000}`,
    ticket_qpl_interno: `PV-${id + 70_000}`,
    estado: isOver ? 'cerrado' : 'asignado_proveedor',
    resultado_cierre: isOver ? (isSuccess ? 'exitoso' : 'proveedor_sin_exito') : null,
    fecha_cierre,
    prioridad: 'media',
    categoria: 'OPN',
    estado_tecnico: 'pendiente_asignacion',
    agente_id: AGENT,
    contacto_validado: 'Encargado de turno',
    telefono_validado: `+5698123${String(4400 + index)}`,
    horario_confirmado: window,
    ...(window && {
      [`fecha_agendamiento_${window}`]: agreed.fecha,
      [`hora_inicio_${window}`]: agreed.hora_inicio,
      [`hora_fin_${window}`]: agreed.hora_fin,
    }),
    historial_visitas: { visitas: isOver ? [visit] : [] },
    cues: [],
    cambios: [],
    multimedia: [],
    created_at: hoursAgo(300 + index * 4),
  })
  terminalSerials.create({
    serie: `QX${id}`,
    codigo_comercio: merchant.codigo_comercio,
    modelo: 'MOVE 2500',
    valorizado: 89_900,
    retirada: false,
  })
  if (isSuccess) takeBack([{ serie: `QX${id}`, modelo: 'MOVE 2500' }], visit, incident)
  providerTickets.create({
    id,
    numero_ticket: `PRV-${id}`,
    qpl_incidente_id: incident.id,
    id_proveedor,
    tecnico_id: null,
    estado_tecnico: 'asignado',
    prioridad: 'media',
    ...offered,
    // As older tickets have them.
    fecha_hora_3:
      index % 2
        ? JSON.stringify({ fecha: 'lunes,miercoles', hora_inicio: '10:00', hora_fin: '12:00' })
        : null,
    cambios: [],
    created_at: hoursAgo(60 + index * 5),
    ...state,
  })
}
