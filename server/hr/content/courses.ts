/*
 * Serves the HR courses: a resource for listing, showing and editing them, and two routes by which
 * people enrol themselves and leave. Enrolments are records of their own, tied to a course by
 * curso_id, and head counts, names and seat checks are read from them on request rather than kept
 * on the course. A course with activo false is left out of the list for people who may not write
 * courses, and its page and enrolment route answer them as not found. Deleting a course takes its
 * enrolments along.
 */
import type { CourseRecord } from '@/hr/model/courses'
import { fullName } from '@/lib/people'
import { paginated } from '../../core/lists'
import { invalid, notFound, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { resource } from '../../core/resource'
import { del, post } from '../../core/routes'
import { users } from '../../core/staff'
import { date, flag, integer, max, min, number, oneOf, optional, required } from '../../core/validation'
import { webLink } from '../input'
import { MAY } from '../permissions'
import { mayNow, reader, writingRights } from '../rights'
import { courses, enrolments, freeSeats, hasEnded } from './records'

const shown = (course: CourseRecord) => {
  const all = enrolments.where({ curso_id: course.id })
  const { id } = reader()
  return {
    ...course,
    inscripciones_count: all.length,
    inscrito: all.some(({ user_id }) => user_id === id),
  }
}

/**
 * The Set drops repeats, and Spanish collation files "Ética" among the E's, where plain code order
 * would put it after Z.
 */
const categories = () => ({
  categorias: [...new Set(courses.all().map(({ categoria }) => categoria))].sort((a, b) =>
    a.localeCompare(b, 'es'),
  ),
})

/** Those that aren't offered yet, or no longer, are for whoever writes them. */
const isOffered = ({ activo }: CourseRecord) => activo !== false || mayNow(MAY.writeCourses)

/** What can still be taken, then what has been, the latest first. */
const nextFirst = (rows: CourseRecord[]) => {
  // Starts are text with the year first, so text order is time order. With starts on the 3rd, 8th,
  // 12th and 20th and the first two ended, the result is 12, 20, 8, 3. toSorted works on a copy,
  // so the caller's array keeps its order.
  const inOrder = rows.toSorted((one, other) => one.fecha_inicio.localeCompare(other.fecha_inicio))
  return [...inOrder.filter(course => !hasEnded(course)), ...inOrder.filter(hasEnded).reverse()]
}

const path = '/rrhh/cursos/{curso}/inscripcion'

export default [
  resource('rrhh.cursos', {
    records: courses,
    also: ['show'],
    permission: MAY.writeCourses,
    permissions: { index: MAY.seeCourses, show: MAY.seeCourses },
    screens: 'hr/courses/Course',
    // Filtering has to come before paging, or hidden courses would leave gaps in the pages.
    shape: (rows, options) => paginated(nextFirst(rows.filter(isOffered)), options),
    show: shown,
    listProps: () => writingRights(MAY.writeCourses),
    formProps: categories,
    // Names of the enrolled go only to those who may edit; other readers get an empty list.
    showProps: (_, course) => {
      if (!isOffered(course)) throw notFound()
      const { canEdit } = writingRights(MAY.writeCourses)
      const enrolled = enrolments.where({ curso_id: course.id }).map(({ user_id }) => user_id)
      return {
        canEdit,
        haTerminado: hasEnded(course),
        inscritos: canEdit
          ? users
              .where(({ id }) => enrolled.includes(id))
              .map(person => ({ id: person.id, nombre: fullName(person) }))
          : [],
      }
    },
    rules: {
      titulo: [required, max(255)],
      descripcion: [optional, max(5000)],
      categoria: [required, max(100)],
      instructor: [optional, max(255)],
      fecha_inicio: [required, date],
      fecha_fin: [optional, date],
      duracion_horas: [number, min(0), max(10_000)],
      modalidad: [required, oneOf('presencial', 'online', 'hibrido')],
      nombre_ubicacion: [optional, max(255)],
      ubicacion: [optional, max(500)],
      latitud: [number],
      longitud: [number],
      url_plataforma: [optional, ...webLink],
      cupos_totales: [integer, min(1), max(100_000)],
      imagen_url: [optional, max(2000)],
      activo: [flag],
      certificado: [flag],
      obligatorio: [flag],
    },
    labels: {
      titulo: 'título',
      categoria: 'categoría',
      duracion_horas: 'duración',
      url_plataforma: 'URL de la plataforma',
    },
    // The stored course fills in a date that wasn't sent, so changing just one of the two is still
    // checked against the other. Sixteen characters reach the minute, as in "2025-03-07T09:00", so
    // seconds don't count and an end equal to the start passes.
    saving: (values, course) => {
      const { fecha_inicio = '', fecha_fin } = { ...course, ...values }
      if (fecha_fin && fecha_fin.slice(0, 16) < fecha_inicio.slice(0, 16))
        throw invalid({ fecha_fin: 'El curso terminaría antes de empezar.' })
      return values
    },
    texts: {
      stored: 'Curso creado exitosamente.',
      updated: 'Curso actualizado exitosamente.',
      destroyed: 'Curso eliminado exitosamente.',
    },
    // Without this, enrolments would go on pointing to a course that no longer exists.
    saved: ({ id }, action) => {
      if (action !== 'destroyed') return
      for (const enrolment of enrolments.where({ curso_id: id })) enrolments.remove(enrolment.id)
    },
  }),
  post('rrhh.cursos.inscribir', { path, permission: MAY.seeCourses }, ({ params, user }) => {
    const course = courses.findOrFail(params.curso)
    const taken = enrolments.where({ curso_id: course.id })
    if (!isOffered(course)) throw notFound()
    // Asked before the end and the seats, so somebody already enrolled in a full course reads this
    // message and not a refusal. It also keeps one enrolment per person.
    if (taken.some(({ user_id }) => user_id === user.id)) return back().with({ info: 'Ya estás inscrito.' })
    if (hasEnded(course)) throw refused('El curso ya terminó.')
    if (freeSeats(course, taken.length) === 0) throw refused('No quedan cupos en este curso.')
    enrolments.create({ curso_id: course.id, user_id: user.id })
    return back().with({ success: `Te inscribiste en ${course.titulo}.` })
  }),
  del('rrhh.cursos.desinscribir', { path, permission: MAY.seeCourses }, ({ params, user }) => {
    // There is no isOffered check here, so people can still leave a course that was withdrawn.
    const course = courses.findOrFail(params.curso)
    // Who took part stays readable.
    if (hasEnded(course)) throw refused('El curso ya terminó.')
    const own = enrolments.first({ curso_id: course.id, user_id: user.id })
    // Leaving twice is harmless: with nothing to remove, the answer is the same.
    if (own) enrolments.remove(own.id)
    return back().with({ success: `Ya no estás inscrito en ${course.titulo}.` })
  }),
]
