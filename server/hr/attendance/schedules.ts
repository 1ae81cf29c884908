/*
 * Manages the work schedules under which employees are placed, and lends its rules for times,
 * weekdays and names of copies to the modules for shifts and overtime. Creating, editing and
 * deleting go through resource, which is given the field rules and two hooks: saving checks what
 * spans several fields, and removing protects schedules in use. Copying and switching on or off
 * are routes of their own.
 */
import { minutesBetween, WEEKDAYS } from '@/hr/model/schedules'
import { counted } from '@/lib/format'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { resource } from '../../core/resource'
import { post } from '../../core/routes'
import {
  flag,
  integer,
  matches,
  max,
  min,
  oneOf,
  optional,
  required,
  wantedState,
} from '../../core/validation'
import { MAY } from '../permissions'
import { employeeFiles } from '../records'
import { schedules } from './records'

const permission = MAY.configureAttendance
const path = '/rrhh/horarios/{horario}'
/**
 * Takes "08:30" and "08:30:00", but neither "8:30" nor "24:00": the hour needs two digits and ends
 * at 23.
 */
export const TIME = matches(/^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/)
export const DAY_KEY = oneOf(...WEEKDAYS.map(({ value }) => value))

const workersUnder = (id: number) => employeeFiles.count({ id_horario_trabajo: id })

/** Of work without any length every hour would be one too many. */
export const SAME_TIME = 'Termina a la misma hora en que empieza.'

/** "Turno A (copia)", and "Turno A (copia 2)" beside it. */
export function copyName(name: string, isTaken: (name: string) => boolean): string {
  // An old suffix goes first, so a copy of "Turno A (copia)" becomes "Turno A (copia 2)" and not
  // "Turno A (copia) (copia)". Cutting at 130 leaves room for the new suffix within the 150
  // characters that a name may have.
  const base = name.replace(/ \(copia( \d+)?\)$/, '').slice(0, 130)
  for (let number = 1; ; number++) {
    const copy = `${base} (copia${number > 1 ? ` ${number}` : ''})`
    if (!isTaken(copy)) return copy
  }
}

export default [
  resource('rrhh.horarios', {
    records: schedules,
    permission,
    screens: {
      index: 'hr/schedules/HorariosIndex',
      create: 'hr/schedules/HorariosCreate',
      edit: 'hr/schedules/HorariosEdit',
    },
    search: ['nombre', 'descripcion'],
    filters: ['activo'],
    sort: 'nombre',
    show: schedule => ({ ...schedule, colaboradores_count: workersUnder(schedule.id) }),
    rules: {
      nombre: [required, max(150)],
      hora_entrada: [required, TIME],
      hora_salida: [required, TIME],
      duracion_colacion_minutos: [optional, integer, min(0), max(480)],
      'dias_laborales.*': [required, DAY_KEY],
      es_rotativo: [flag],
      es_nocturno: [flag],
      activo: [flag],
      descripcion: [optional, max(1000)],
    },
    labels: { hora_entrada: 'entrada', hora_salida: 'salida', duracion_colacion_minutos: 'colación' },
    texts: { stored: 'Horario creado', updated: 'Horario actualizado', destroyed: 'Horario eliminado' },
    saving: values => {
      const { hora_entrada = '', hora_salida = '', duracion_colacion_minutos } = values
      // The rule for 'dias_laborales.*' looks at single entries, so a missing or empty list has to
      // be caught here.
      if (!values.dias_laborales?.length) throw invalid({ dias_laborales: 'Elige al menos un día.' })
      const minutes = minutesBetween(hora_entrada, hora_salida)
      if (minutes === 0) throw invalid({ hora_salida: SAME_TIME })
      // For 22:00 to 06:00 the limit is 480 minutes. A break left out becomes 0 or NaN, and
      // neither is greater.
      if (Number(duracion_colacion_minutos) > minutes)
        throw invalid({ duracion_colacion_minutos: 'La colación dura más que la jornada.' })
      return { ...values, hora_entrada: hora_entrada.slice(0, 5), hora_salida: hora_salida.slice(0, 5) }
    },
    // Employee files point to a schedule by its id; without it scheduleOf would find nothing for
    // them.
    removing: ({ id }) => {
      const count = workersUnder(id)
      if (count)
        throw refused(
          `${counted(count, 'colaborador trabaja', 'colaboradores trabajan')} con este horario: cámbialos primero.`,
        )
    },
  }),
  post('rrhh.horarios.duplicar', { path: `${path}/duplicar`, permission }, ({ params }) => {
    // The copy must not carry the identity or the times of its source. Nobody works under it yet,
    // since the files still hold the old id.
    const {
      id: _,
      created_at: _made,
      updated_at: _changed,
      ...schedule
    } = schedules.findOrFail(params.horario)
    const nombre = copyName(schedule.nombre, name => schedules.first({ nombre: name }) !== undefined)
    schedules.create({ ...schedule, nombre })
    return back().with({ success: `${nombre}: creado` })
  }),
  post('rrhh.horarios.alternar', { path: `${path}/alternar`, permission }, ({ params }) => {
    const { id, nombre, activo: present } = schedules.findOrFail(params.horario)
    const activo = wantedState('activo', present)
    schedules.update(id, { activo })
    return back().with({ success: `${nombre}: ${activo ? 'activado' : 'desactivado'}` })
  }),
]
