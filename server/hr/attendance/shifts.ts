/*
 * Plans shifts for groups of people over a span of dates. Creating and updating share one
 * validation, which gives back only fields that the form may set; state and creator are added by
 * the routes. Stored shifts hold ids of people, and these are turned into names just before a page
 * is sent. Active shifts that haven't ended also count as open work of their people in the
 * records, so switching one off or changing its dates has an effect there.
 */
import { minutesBetween } from '@/hr/model/schedules'
import type { PlannedShiftRecord } from '@/hr/model/shifts'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { invalid } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { personOf, users } from '../../core/staff'
import { date, idOf, matches, max, optional, required, validate, wantedState } from '../../core/validation'
import { MAY } from '../permissions'
import { plannedShifts, type StoredShift } from './records'
import { copyName, DAY_KEY, SAME_TIME, TIME } from './schedules'

const permission = MAY.manageAttendance
const path = '/rrhh/turnos/{turno}'

const shown = ({ usuarios, creado_por_id, ...shift }: Saved<StoredShift>): PlannedShiftRecord => {
  // Ids for which personOf finds nobody are left out, and usuarios_count follows: of three stored
  // ids with one unknown, the page gets two people and the number 2.
  const people = usuarios.flatMap(id => {
    const person = personOf(id)
    return person ? { id, ...person } : []
  })
  return { ...shift, usuarios: people, usuarios_count: people.length, creado_por: personOf(creado_por_id) }
}

function sent(record?: Saved<StoredShift>) {
  const values = validate(
    {
      nombre: [required, max(150)],
      descripcion: [optional, max(1000)],
      'dias.*': [required, DAY_KEY],
      hora_inicio: [required, TIME],
      hora_fin: [required, TIME],
      fecha_inicio: [required, date],
      fecha_fin: [required, date],
      color: [optional, matches(/^#[\da-f]{6}$/i)],
      'usuarios.*': [required, idOf(users)],
    },
    {
      record,
      labels: {
        hora_inicio: 'inicio',
        hora_fin: 'término',
        fecha_inicio: 'desde',
        fecha_fin: 'hasta',
      },
    },
  )
  if (!values.dias?.length) throw invalid({ dias: 'Elige al menos un día.' })
  if (minutesBetween(values.hora_inicio, values.hora_fin) === 0) throw invalid({ hora_fin: SAME_TIME })
  // The same day twice is allowed and makes a shift of one day.
  if (values.fecha_fin < values.fecha_inicio)
    throw invalid({ fecha_fin: 'El último día es anterior al primero.' })
  // Each person is kept once: [4, 4, 7] is stored as [4, 7], or they would be listed and counted
  // twice. No list at all becomes an empty one.
  return { ...values, dias: values.dias, usuarios: [...new Set(values.usuarios ?? [])] }
}

export default [
  get('rrhh.turnos.index', { permission }, () => {
    const rows = filtered(plannedShifts.all(), {
      search: ['nombre', 'descripcion'],
      filters: ['activo'],
      sort: '-fecha_inicio',
    })
    const { data, ...place } = paginated(rows)
    return page('hr/shifts/TurnosPlanificados', {
      turnos: { ...place, data: data.map(shown) },
      colaboradores: users
        .where({ estado_usuario: 'Activo' })
        .map(({ id, nombre, apellido }) => ({ id, nombre, apellido })),
      filters: sentFilters(),
    })
  }),
  post('rrhh.turnos.store', { permission }, ({ user }) => {
    // activo and the creator come after the spread, so what was sent can't set them.
    plannedShifts.create({ ...sent(), activo: true, creado_por_id: user.id })
    return back().with({ success: 'Turno creado' })
  }),
  put('rrhh.turnos.update', { permission }, ({ params }) => {
    const shift = plannedShifts.findOrFail(params.turno)
    // sent returns neither activo nor creado_por_id, so editing leaves both as they were.
    plannedShifts.update(shift.id, sent(shift))
    return back().with({ success: 'Turno actualizado' })
  }),
  post('rrhh.turnos.duplicar', { path: `${path}/duplicar`, permission }, ({ params, user }) => {
    const shift = plannedShifts.findOrFail(params.turno)
    // People, dates and state are copied along: the copy of an active shift is active at once.
    // Only the name and the creator are new.
    const { id: _, created_at: _made, updated_at: _changed, ...copied } = shift
    const nombre = copyName(shift.nombre, name => plannedShifts.first({ nombre: name }) !== undefined)
    plannedShifts.create({ ...copied, nombre, creado_por_id: user.id })
    return back().with({ success: `${nombre}: creado` })
  }),
  post('rrhh.turnos.alternar', { path: `${path}/alternar`, permission }, ({ params }) => {
    const { id, nombre, activo: present } = plannedShifts.findOrFail(params.turno)
    const activo = wantedState('activo', present)
    plannedShifts.update(id, { activo })
    return back().with({ success: `${nombre}: ${activo ? 'activado' : 'desactivado'}` })
  }),
  del('rrhh.turnos.destroy', { permission }, ({ params }) => {
    // findOrFail comes first so that an unknown id fails instead of being reported as deleted.
    plannedShifts.remove(plannedShifts.findOrFail(params.turno).id)
    return back().with({ success: 'Turno eliminado' })
  }),
]
