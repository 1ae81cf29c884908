/*
 * Fills the store with sample schedules, days, check-in points, shifts and overtime requests.
 * Dates are reckoned from today, so the samples never grow old. fillDays asks dutyOn what each
 * person had to work, so the schedules, and the people's link to them, have to be there first;
 * shifts stored before it would shape its days as well.
 */
import { type AttendanceMarkKind, MARK_KINDS } from '@/hr/model/attendance'
import { WORKING_WEEK } from '@/hr/model/schedules'
import { nowIso } from '../../core/clock'
import { dayIn, momentOf, today } from '../../core/days'
import { newCode } from './checkInPoints'
import { dutyOn } from './duty'
import {
  attendanceDays,
  checkInPoints,
  overtimeRequests,
  plannedShifts,
  type StoredMark,
  schedules,
} from './records'
import { dayFigures } from './workday'

export const OFFICE = 1
export const FIELD = 2
export const NIGHT = 3

export function fillSchedules() {
  // What comes in more is spread last and wins over the defaults.
  const add = (
    id: number,
    nombre: string,
    hora_entrada: string,
    hora_salida: string,
    more: Partial<Parameters<typeof schedules.create>[0]> = {},
  ) =>
    schedules.create({
      id,
      nombre,
      hora_entrada,
      hora_salida,
      duracion_colacion_minutos: 60,
      dias_laborales: WORKING_WEEK,
      es_rotativo: false,
      es_nocturno: false,
      activo: true,
      // Long kept: whoever misses a day from now on is noted.
      created_at: `${dayIn(-400)}T12:00:00.000Z`,
      ...more,
    })
  add(OFFICE, 'Oficina', '09:00', '18:30', { descripcion: 'Casa matriz y sucursales' })
  add(FIELD, 'Terreno', '08:30', '18:00', { dias_laborales: [...WORKING_WEEK, 'sabado'], es_rotativo: true })
  // Leaving earlier than entering means that the shift ends the next morning.
  add(NIGHT, 'Mesa de ayuda nocturna', '22:00', '06:00', { duracion_colacion_minutos: 45, es_nocturno: true })
  add(4, 'Media jornada', '09:00', '13:00', { duracion_colacion_minutos: 0, activo: false })
}

/**
 * later delays only the arrival, not the moment of the mark; beyond two minutes isLate reports it.
 */
const at = (tipo: AttendanceMarkKind, momento: string, hasPlace: boolean, later = 0): StoredMark => ({
  tipo,
  momento,
  recibida: new Date(Date.parse(momento) + later).toISOString(),
  foto: null,
  latitud: hasPlace ? -33.4372 : null,
  longitud: hasPlace ? -70.6506 : null,
  precision: hasPlace ? 18 : null,
  punto_id: null,
})

const DAYS = 60
const MINUTE = 60_000

/** Two months of some people's days, with every state, up to yesterday. */
export function fillDays(userIds: readonly number[]) {
  for (const [turn, user_id] of userIds.entries()) {
    for (let back = DAYS; back >= 1; back--) {
      const fecha = dayIn(-back)
      const duty = dutyOn(user_id, fecha)
      if (!duty?.isDue) continue
      const { hora_entrada, hora_salida } = duty
      // A fixed spread from 0 to 22 in place of chance, so the same day back and turn give the
      // same case: 10 days back for the second person is (70 + 5) % 23 = 6.
      const dice = (back * 7 + turn * 5) % 23
      const isMissing = dice === 3 || dice === 11
      const start = Date.parse(momentOf(fecha, hora_entrada))
      // From 22:00 to 06:00 the end falls on the following day; otherwise it would lie before the
      // start.
      const endDay = hora_salida < hora_entrada ? dayIn(1, fecha) : fecha
      const end = Date.parse(momentOf(endDay, hora_salida))
      const middle = (start + end) / 2
      // Listed in the order of MARK_KINDS, which picks them by index. For 09:00 to 18:30 a dice of
      // 6 gives 08:54, 13:45, 14:43 and 18:30; 7 comes 24 minutes late and 15 stays 95 minutes
      // longer.
      const times = [
        start + (dice === 7 ? 24 : -(dice % 9)) * MINUTE,
        middle,
        middle + 58 * MINUTE,
        end + (dice === 15 ? 95 : dice % 6) * MINUTE,
      ]
      // Last night's shift may still be running, so marks that lie ahead are dropped. A dice of 5
      // leaves out the place, and 9 lets the marks arrive three hours late.
      const marcas = isMissing
        ? []
        : MARK_KINDS.map((kind, index) =>
            at(kind, new Date(times[index]!).toISOString(), dice !== 5, dice === 9 ? 3 * 3_600_000 : 0),
          ).filter(({ momento }) => momento <= nowIso())
      const isExcused = dice === 11
      // The excuse follows dayFigures to replace the state counted there. Days more than 14 back
      // are approved; a dice of 3 is rejected from 8 to 14 days back and pending after that.
      attendanceDays.create({
        user_id,
        fecha,
        horario: duty.nombre,
        marcas,
        ...dayFigures(fecha, marcas, duty),
        ...(isExcused && { estado: 'justificado', motivo: 'Licencia médica' }),
        aprobacion: back > 14 || isExcused ? 'aprobado' : dice === 3 && back > 7 ? 'rechazado' : 'pendiente',
      })
    }
  }
}

export function fillPlans() {
  for (const [nombre, lugar, activo] of [
    ['Casa matriz', 'Recepción, piso 4', true],
    ['Bodega Quilicura', 'Portón de entrada', true],
    ['Oficina Concepción', 'Se trasladó en marzo', false],
  ] as const)
    checkInPoints.create({ nombre, lugar, activo, codigo: newCode() })

  // first and last are days from today: -20 to 40 is under way, -90 to -60 is over.
  const shift = (nombre: string, first: number, last: number, color: string, usuarios: number[]) =>
    plannedShifts.create({
      nombre,
      descripcion: `Cobertura ${nombre.toLowerCase()}, con teléfono de turno`,
      dias: ['sabado', 'domingo'],
      hora_inicio: '09:00',
      hora_fin: '15:00',
      fecha_inicio: dayIn(first),
      fecha_fin: dayIn(last),
      color,
      usuarios,
      activo: true,
      creado_por_id: 2,
    })
  shift('Fin de semana sur', -20, 40, '#3B82F6', [5, 6])
  shift('Fin de semana centro', -10, 0, '#16A34A', [4, 95])
  shift('Fiestas patrias', -90, -60, '#D97706', [4, 5, 6])
  // Created active like the others and then switched off, which makes shiftOn pass over it.
  plannedShifts.update(shift('Plan de verano', 10, 70, '#7C3AED', [95]).id, { activo: false })

  // Requests are pending unless more says otherwise, as it does for the approved, rejected and
  // cancelled ones below.
  const ask = (user_id: number, back: number, motivo: string, more: object = {}) =>
    overtimeRequests.create({
      user_id,
      fecha: dayIn(-back, today()),
      hora_inicio: '18:30',
      hora_fin: '21:00',
      motivo,
      estado: 'pendiente',
      ...more,
    })
  ask(5, 1, 'Recambio de terminales en el mall, después del cierre')
  ask(4, 2, 'Cierre de mes con el banco')
  ask(95, 9, 'Inventario de la bodega', { estado: 'aprobada', revisado_por_id: 2 })
  ask(5, 16, 'Ordenar la camioneta', {
    estado: 'rechazada',
    comentario: 'Se hace dentro de la jornada.',
    revisado_por_id: 2,
  })
  ask(4, 22, 'Capacitación nocturna', { estado: 'cancelada' })
}
