/*
 * Fills a demonstration company with professionals, two availability rules and 44 appointments
 * around the present day. Everything is derived from the turn of a loop and from today, so each
 * run on the same day gives the same calendar. The professionals must be created before the loop,
 * which looks them up by id. Records go straight into the collections, without the validation and
 * hooks of the calendar's routes.
 */
import { type AppointmentState, clockTime } from '@/messaging/model/appointments'
import { dayIn } from '../../core/days'
import { grant } from '../../core/demo'
import { users } from '../../core/staff'
import { MAY } from '../permissions'
import { appointments, availabilityRules, professionals } from './records'

const CLIENTS = [
  'Marcela Fuentes Ríos',
  'Hernán Cáceres',
  'Panadería San Camilo',
  'Isidora Leiva Parra',
  'Óptica Visión Sur',
  'Cristóbal Navarro',
  'Minimarket El Roble',
  'Teresa Aguayo',
  'Ferretería Los Andes',
  'Ignacio Bustos Vera',
]
const STATES: AppointmentState[] = [
  'confirmada',
  'pendiente',
  'completada',
  'confirmada',
  'cancelada',
  'pendiente',
  'no_asistio',
  'reprogramada',
]
const MORNING = ['09:00', '09:30', '10:00', '10:30', '11:00', '11:30', '12:00']

export default function demo() {
  grant('Coordinador', [MAY.seeCalendar, MAY.writeCalendar])
  grant('Agente', [MAY.seeCalendar, MAY.writeCalendar])
  const linked = { google_linked: true, google_email: 'coordinador@velora.test' }
  // Colleague 3 is linked to Google because the first professional below belongs to them and has
  // synchronising on, a pair that the calendar's own form also demands.
  users.update(3, linked)

  const add = (id: number, nombre: string, apellido: string, especialidad: string, more: object) =>
    professionals.create({ id, nombre, apellido, especialidad, ...more })
  add(1, 'Paulina', 'Serrano', 'Capacitación', {
    color: '#3B82F6',
    horarios_disponibles: MORNING,
    id_usuario: 3,
    google_sync_enabled: true,
  })
  add(2, 'Andrés', 'Quiroga', 'Instalaciones', { color: '#10B981', id_usuario: 5 })
  // The form would store this empty list as null; created directly, it stays an empty list, a case
  // that readers of the collection can meet.
  add(3, 'Valentina', 'Osses', 'Asesoría comercial', { color: '#F59E0B', horarios_disponibles: [] })
  add(4, 'Mauricio', 'Tapia', '', {})

  // Fifteen half-hour starts, with nothing between 12:00 and 14:00.
  const slots = [...MORNING, '14:00', '14:30', '15:00', '15:30', '16:00', '16:30', '17:00', '17:30']
  availabilityRules.create({
    id: 1,
    nombre: 'Horario de oficina',
    dias_semana: ['lunes', 'martes', 'miercoles', 'jueves', 'viernes'],
    horarios_disponibles: slots,
    duracion_bloque_minutos: 30,
    max_citas_por_dia: 12,
    max_citas_por_bloque: 2,
    fechas_bloqueadas: [dayIn(20), dayIn(21)],
    dias_anticipacion_min: 0,
    dias_anticipacion_max: 30,
  })
  // The collection makes rules active by default, so this one has to say that it is not.
  availabilityRules.create({
    id: 2,
    nombre: 'Sábados de temporada',
    dias_semana: ['sabado'],
    horarios_disponibles: MORNING,
    duracion_bloque_minutos: 60,
    max_citas_por_dia: 6,
    max_citas_por_bloque: 1,
    fechas_bloqueadas: [],
    dias_anticipacion_min: 2,
    dias_anticipacion_max: 15,
    activo: false,
  })

  for (let turn = 0; turn < 44; turn++) {
    // Three appointments a day, from six days ago (turn 0) to eight days ahead (turns 42 and 43).
    const day = Math.floor(turn / 3) - 6
    const isBots = turn % 7 === 3
    // Minutes since midnight, between 9:00 and 16:30 in steps of 30, ten later for bots. Turn 3
    // gives 540 + 270 + 10 = 820, which is 13:40.
    const start = 9 * 60 + ((turn * 90) % 480) + (isBots ? 10 : 0)
    const professional = professionals.find((turn % 4) + 1)!
    const ahead: AppointmentState = turn % 3 === 0 ? 'pendiente' : 'confirmada'
    // An appointment of a coming day cannot be over yet, so ahead replaces those states below.
    // Turn 22 falls on tomorrow and would be 'no_asistio'; 22 % 3 is 1, so it becomes
    // 'confirmada'.
    const state = STATES[turn % STATES.length]!
    const nombre = CLIENTS[turn % CLIENTS.length]!
    const telefono = `+569${String(61_200_400 + turn * 7919)}`
    // Bots write the client under other field names and add seconds to the hours, so both forms of
    // record occur.
    appointments.create({
      id: turn + 1,
      ...(isBots
        ? { nombre_cliente: nombre, telefono }
        : { cliente_nombre: nombre, cliente_telefono: telefono }),
      cliente_email: turn % 4 === 0 ? `cliente${turn}@ejemplo.cl` : null,
      fecha: dayIn(day),
      hora_inicio: clockTime(start) + (isBots ? ':00' : ''),
      hora_fin: clockTime(start + 45) + (isBots ? ':00' : ''),
      estado: day > 0 && ['completada', 'no_asistio'].includes(state) ? ahead : state,
      notas: turn % 5 === 0 ? 'Prefiere que la llamen antes de la visita.' : null,
      id_agente_asignado: turn % 3 === 0 ? 4 : null,
      id_profesional: turn % 9 === 8 ? null : professional.id,
      profesional_nombre: turn % 9 === 8 ? null : [professional.nombre, professional.apellido].join(' '),
    })
  }
}
