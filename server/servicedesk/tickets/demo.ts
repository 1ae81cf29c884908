/*
 * Fills the demo with provider tickets in different stages, from scheduled to closed. For each one
 * addTicket creates an incident, a terminal at the merchant and the ticket that points to the
 * incident; demo gives only what differs from the defaults. Times count back from the clock, so
 * the data looks recent whenever it is loaded.
 */
import { now } from '../../core/clock'
import { dayIn } from '../../core/days'
import { incidents } from '../incidents/records'
import { DEMO_MERCHANTS } from '../merchants/demoMerchants'
import { terminalSerials } from '../serials/serials'
import { type ProviderTicket, providerTickets } from './records'

const MATIAS = 5
const AGENT = 4

const hoursAgo = (hours: number) => new Date(now() - hours * 3_600_000).toISOString()
const slot = (days: number, hora_inicio: string, hora_fin: string) => ({
  fecha: dayIn(days),
  hora_inicio,
  hora_fin,
})

type Draft = Partial<ProviderTicket> & { steps?: string[] }

/** Each with an incident of its own, which the service desk handed to a provider. */
function addTicket(id: number, merchantCode: string, { steps = [], ...draft }: Draft) {
  // The contact is split off because the incident stores it under other field names, while the
  // rest of the merchant is spread in as it is. An unknown merchant code fails here.
  const { contact, ...merchant } = DEMO_MERCHANTS.get(merchantCode)!
  // All numbers derive from the ticket's id: 5001 gives incident 5801, QPL-22001, PV-75001,
  // terminal PX5001 and PRV-5001.
  const incident = incidents.create({
    id: id + 800,
    incidente: `QPL-${id + 17_000}`,
    ticket_qpl_interno: `PV-${id + 70_000}`,
    estado: 'asignado_proveedor',
    prioridad: 'media',
    estado_tecnico: 'pendiente_asignacion',
    agente_id: AGENT,
    ...merchant,
    contacto_validado: contact.contacto,
    telefono_validado: contact.telefono,
    horario_confirmado: draft.horario_alternativo_aceptado ? null : 1,
    historial_visitas: { visitas: [] },
    cues: [],
    cambios: [],
    multimedia: [],
    created_at: hoursAgo(80),
  })
  // The terminal counts as taken back only when the draft says completado, so of the five tickets
  // just PX5004 does.
  terminalSerials.create({
    serie: `PX${id}`,
    codigo_comercio: merchant.codigo_comercio,
    modelo: 'MOVE 2500',
    valorizado: 89_900,
    retirada: draft.estado === 'completado',
  })
  // The draft is spread last and overrides the defaults. Steps become changes one hour apart:
  // three of them lie 3, 2 and 1 hours back.
  providerTickets.create({
    id,
    numero_ticket: `PRV-${id}`,
    qpl_incidente_id: incident.id,
    tecnico_id: MATIAS,
    estado: 'agendado',
    prioridad: 'media',
    estado_tecnico: 'asignado',
    fecha_hora_1: slot(0, '09:00', '13:00'),
    fecha_hora_2: slot(1, '15:00', '18:00'),
    horario_seleccionado: 1,
    cambios: steps.map((tipo_cambio, index) => ({
      id: index + 1,
      tipo_cambio,
      created_at: hoursAgo(steps.length - index),
    })),
    created_at: hoursAgo(70),
    ...draft,
  })
}

export default function demo() {
  addTicket(5001, 'C-1009', { prioridad: 'alta' })
  // The merchant's second proposal was accepted, so horario_seleccionado must be cleared
  // explicitly or the default 1 would remain.
  addTicket(5002, 'C-1004', {
    steps: ['tomar_ticket'],
    estado_tecnico: 'en_ruta',
    horario_seleccionado: null,
    horario_alternativo_aceptado: 2,
    horario_propuesto_1: slot(1, '09:00', '11:00'),
    // As older tickets have them.
    horario_propuesto_2: JSON.stringify(slot(0, '09:00', '13:00')),
  })
  addTicket(5003, 'C-1010', {
    steps: ['tomar_ticket', 'en_sitio'],
    estado: 'en_sitio',
    estado_tecnico: 'en_sitio',
    prioridad: 'critica',
  })
  // The serial in datos_retiro has to match the PX5004 that addTicket derives from the id.
  addTicket(5004, 'C-1006', {
    steps: ['tomar_ticket', 'en_sitio', 'cierre'],
    estado: 'completado',
    estado_tecnico: 'finalizado',
    datos_retiro: JSON.stringify({
      direccion_retiro: 'San Diego 1177, Santiago',
      nombre_entrega: 'Marta Ovalle',
      tipo_contacto: 'telefono',
      contacto_entrega: '56 9 8123 4410',
      cantidad_equipos: 1,
      series: ['PX5004'],
      fotos: [],
      fecha_retiro: `${dayIn(0).split('-').reverse().join('/')} 10:40`,
    }),
  })
  // Finished without a pickup: atendido leaves the terminal at the merchant, and observaciones
  // says why.
  addTicket(5005, 'C-1007', {
    steps: ['tomar_ticket', 'en_sitio', 'cierre'],
    estado: 'atendido',
    estado_tecnico: 'finalizado',
    observaciones: 'El local estaba cerrado y nadie contestó el teléfono',
  })
}
