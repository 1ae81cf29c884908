import { MARKS } from '@/hr/model/attendance'
import { storageUrl } from '@/lib/storageUrl'
import type { Visit } from '../../core/context'
import { localTime, shownDay as writtenDay } from '../../core/days'
import { guardedFiles } from '../../core/guardedFiles'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { back, page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf, personName } from '../../core/staff'
import { max, required, validate } from '../../core/validation'
import { workbook } from '../../core/workbooks'
import { MAY } from '../permissions'
import { askedSpan, countedState, isLate, listedDay, shownDay } from './days'
import { attendanceDays, checkInPoints, type StoredDay } from './records'

const permission = MAY.manageAttendance
const on = (last: string) => ({ path: `/rrhh/asistencia/{asistencia}/${last}`, permission })

/** The days that the list's filters ask for, the latest first. */
function askedDays({ query }: Visit): Saved<StoredDay>[] {
  const [from, until] = askedSpan(query.desde, query.hasta)
  return filtered(
    attendanceDays.where(({ fecha }) => fecha >= from && fecha <= until),
    {
      search: [({ user_id }) => personName(user_id), 'horario'],
      filters: ['estado', 'aprobacion'],
      sort: '-fecha',
      sortable: { colaborador: ({ user_id }) => personName(user_id) },
    },
  )
}

const decide = (day: StoredDay, userId: number, changes: Partial<StoredDay>) =>
  attendanceDays.update(day.id, { ...changes, revisado_por_id: userId })

const time = (moment: string | null | undefined) => (moment ? localTime(moment).slice(11, 16) : null)
const reason = () => validate({ motivo: [required, max(500)] }).motivo

export default [
  get('rrhh.asistencia.index', { permission }, visit => {
    const { data, ...place } = paginated(askedDays(visit), { size: 25 })
    return page('hr/attendance/Index', {
      asistencias: { ...place, data: data.map(listedDay) },
      filters: sentFilters(),
      puedeExportar: permissionsOf(visit.user).includes(MAY.exportAttendance),
    })
  }),

  get('rrhh.asistencia.exportar', { permission: MAY.exportAttendance }, visit =>
    workbook(
      'asistencia',
      [
        { title: 'Fecha', value: day => day.fecha },
        { title: 'Colaborador', value: day => day.colaborador },
        { title: 'Horario', value: day => day.horario },
        { title: 'Entrada', value: day => time(day.hora_entrada) },
        { title: 'Salida colación', value: day => time(day.hora_salida_colacion) },
        { title: 'Regreso colación', value: day => time(day.hora_entrada_colacion) },
        { title: 'Salida', value: day => time(day.hora_salida) },
        { title: 'Horas', value: day => Number(day.horas_trabajadas) },
        { title: 'Horas extra', value: day => day.horas_extra },
        { title: 'Atraso (min)', value: day => day.minutos_atraso },
        { title: 'Estado', value: day => day.estado },
        { title: 'Aprobación', value: day => day.aprobacion },
        { title: 'Motivo', value: day => day.motivo },
      ],
      askedDays(visit).map(listedDay),
    ),
  ),

  get('rrhh.asistencia.show', { permission }, ({ params }) => {
    const day = attendanceDays.findOrFail(params.asistencia)
    return page('hr/attendance/Show', {
      asistencia: {
        ...shownDay(day),
        colaborador: personName(day.user_id) ?? '—',
        revisado_por: personName(day.revisado_por_id),
        marcas: day.marcas.map(({ punto_id, ...mark }) => ({
          ...mark,
          llego_tarde: isLate({ ...mark, punto_id }),
          punto: checkInPoints.find(punto_id)?.nombre ?? null,
        })),
      },
    })
  }),

  post('rrhh.asistencia.aprobar', on('aprobar'), ({ params, user }) => {
    const day = attendanceDays.findOrFail(params.asistencia)
    decide(day, user.id, { aprobacion: 'aprobado', motivo: day.estado === 'justificado' ? day.motivo : null })
    return back().with({ success: 'Jornada aprobada' })
  }),
  post('rrhh.asistencia.rechazar', on('rechazar'), ({ params, user }) => {
    const day = attendanceDays.findOrFail(params.asistencia)
    // What had been excused counts again as it was.
    decide(day, user.id, { estado: countedState(day), aprobacion: 'rechazado', motivo: reason() })
    return back().with({ success: 'Jornada rechazada' })
  }),
  post('rrhh.asistencia.justificar', on('justificar'), ({ params, user }) => {
    const day = attendanceDays.findOrFail(params.asistencia)
    decide(day, user.id, { estado: 'justificado', aprobacion: 'aprobado', motivo: reason() })
    return back().with({
      success: `${writtenDay(day.fecha)} quedó justificado para ${personName(day.user_id) ?? 'la persona'}`,
    })
  }),

  /** The photos of the marks: for human resources, and for whoever is on them. */
  guardedFiles('asistencia', ({ user }, address) => {
    if (!user) return null
    const managesAll = permissionsOf(user).includes(permission)
    for (const { user_id, marcas } of attendanceDays.all()) {
      if (!managesAll && user_id !== user.id) continue
      const mark = marcas.find(({ foto }) => foto && storageUrl(foto) === address)
      if (mark) return { name: `${MARKS[mark.tipo].label}.jpg` }
    }
    return null
  }),
]
