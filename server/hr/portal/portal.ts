/*
 * Serves the home page of the portal, the panel of human resources and the links that people keep
 * for themselves. Opening the portal runs portalLists, where most lists are built only after
 * mayNow has agreed; a person without the right gets an empty list, not an error. Birthdays and
 * own links need no more than the right to the page. The builders turn records into just the
 * fields that are shown, and both link routes work on the collection that ownFavorites reads.
 */
import { AGREEMENT_CATEGORIES, hasExpired } from '@/hr/model/agreements'
import { courseModalities } from '@/hr/model/courses'
import { documentSize, extensionIn } from '@/hr/model/documents'
import { plainExcerpt } from '@/hr/model/excerpt'
import type { FavoriteLinkRecord, PortalLists } from '@/hr/model/portal'
import { formatPercent } from '@/lib/format'
import { fullName } from '@/lib/people'
import { areas } from '../../accounts/areas'
import { positions } from '../../accounts/positions'
import { momentOf, shownDay, today } from '../../core/days'
import { collection } from '../../core/records'
import { page } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import { personName, users } from '../../core/staff'
import { max, required, validate } from '../../core/validation'
import { comingEvents, shownEvent, startInWords } from '../content/events'
import {
  agreements,
  countBy,
  courses,
  enrolments,
  freeSeats,
  hasEnded,
  hrDocuments,
  isPublished,
  newestNews,
  newsReadings,
} from '../content/records'
import { webLink } from '../input'
import { MAY } from '../permissions'
import { employeeFiles } from '../records'
import { mayNow, reader } from '../rights'

/**
 * All people's links lie together, so each reading and removal has to name the user_id.
 */
const favorites = collection<FavoriteLinkRecord & { user_id: number }>('favoritos_portal')

/** The short lists of the portal: of each kind only what the person may open. */
const portalLists = (): Required<PortalLists> => ({
  cumpleanios: birthdays(),
  noticias: mayNow(MAY.seeNews) ? latestNews() : [],
  eventos: mayNow(MAY.seeEvents) ? nextEvents() : [],
  cursos: mayNow(MAY.seeCourses) ? openCourses() : [],
  documentos: mayNow(MAY.seeDocuments) ? openDocuments() : [],
  convenios: mayNow(MAY.seeAgreements) ? currentAgreements() : [],
  favoritos: ownFavorites(),
})

/**
 * Picks the fields one by one, which keeps user_id out of the page.
 */
const ownFavorites = () =>
  favorites.where({ user_id: reader().id }).map(({ id, titulo, url }) => ({ id, titulo, url }))

/** Of this month, by their day. */
function birthdays() {
  // Month and day stay text with two digits, as they are cut from the birth date below; as numbers
  // they would never equal it.
  const [, month, present] = today().split('-')
  return employeeFiles
    .where(({ fecha_nacimiento }) => fecha_nacimiento?.slice(5, 7) === month)
    .flatMap(({ user_id, fecha_nacimiento }) => {
      const person = users.find(user_id)
      // Files whose person is gone or not active drop out here, since an empty array adds nothing
      // in flatMap.
      if (person?.estado_usuario !== 'Activo') return []
      const position = positions.find(person.id_cargo)
      const day = fecha_nacimiento!.slice(8, 10)
      return {
        id: person.id,
        nombre: fullName(person),
        dia: Number(day),
        cumple_hoy: day === present,
        cargo: position?.nombre_cargo ?? null,
        area: areas.find(position?.id_area)?.nombre_area ?? null,
      }
    })
    .sort((one, other) => one.dia - other.dia)
}

function latestNews() {
  // Counted once for all news, then looked up by id; news that nobody has read gets 0.
  const views = countBy(newsReadings.all(), 'noticia_id')
  // Filtered before it is cut, so that unpublished news takes none of the 30 places.
  return newestNews()
    .filter(isPublished)
    .slice(0, 30)
    .map(item => ({
      id: item.id,
      tipo: item.tipo,
      titulo: item.titulo,
      resumen: plainExcerpt(item),
      imagen: item.imagen_destacada ?? null,
      color: item.color ?? null,
      prioridad: item.prioridad ?? null,
      destacado: item.destacado,
      vistas: views.get(item.id) ?? 0,
      fecha: shownDay(item.fecha_publicacion ?? item.created_at),
      autor: personName(item.creado_por),
    }))
}

const nextEvents = () =>
  comingEvents()
    .slice(0, 5)
    .map(event => {
      // A start without a time counts as midnight, and seconds are cut off. The result stands
      // after the spread so that it replaces any fecha_inicio of shownEvent.
      const [day = '', time = '00:00'] = event.fecha_inicio.split('T')
      return { ...shownEvent(event), fecha_inicio: momentOf(day, time.slice(0, 5)) }
    })

function openCourses() {
  const taken = countBy(enrolments.all(), 'curso_id')
  // The reader's own enrolments as a set, so that each course can tell at once whether they are in
  // it.
  const own = new Set(enrolments.where({ user_id: reader().id }).map(({ curso_id }) => curso_id))
  // A course counts as active unless it says false. Sorting comes before the cut, so the 30 kept
  // are those that start first.
  return courses
    .where(course => course.activo !== false && !hasEnded(course))
    .sort((one, other) => one.fecha_inicio.localeCompare(other.fecha_inicio))
    .slice(0, 30)
    .map(course => {
      // Only exactly 0 counts as full; any other answer shows the course as having seats.
      const cupos_restantes = freeSeats(course, taken.get(course.id) ?? 0)
      return {
        id: course.id,
        titulo: course.titulo,
        descripcion: course.descripcion ?? null,
        modalidad: course.modalidad,
        modalidad_label: courseModalities.label(course.modalidad),
        obligatorio: course.obligatorio === true,
        instructor: course.instructor ?? null,
        fecha_inicio: startInWords(course.fecha_inicio),
        duracion_horas: course.duracion_horas ?? null,
        cupos_restantes,
        tiene_cupos: cupos_restantes !== 0,
        certificado: course.certificado === true,
        inscrito: own.has(course.id),
      }
    })
}

/**
 * Featured ones first: the difference of the two flags is 0 among equals, and then the title
 * decides, in Spanish order. A missing flag counts as not featured.
 */
const openDocuments = () =>
  hrDocuments
    .where(({ activo }) => activo !== false)
    .sort(
      (one, other) =>
        Number(other.destacado ?? false) - Number(one.destacado ?? false) ||
        one.titulo.localeCompare(other.titulo, 'es'),
    )
    .map(document => ({
      id: document.id,
      titulo: document.titulo,
      categoria: document.categoria,
      extension: extensionIn(document.archivo),
      tamanio: document.tamanio_archivo ? documentSize(document.tamanio_archivo) : null,
      descargas: document.descargas ?? 0,
      destacado: document.destacado === true,
    }))

/**
 * An agreement without a discount, or with one of 0, gets null instead of a text. An empty benefit
 * gives way to the description, and an empty description to null.
 */
const currentAgreements = () =>
  agreements
    .where(agreement => !hasExpired(agreement, today()))
    .map(agreement => ({
      id: agreement.id,
      categoria: agreement.categoria,
      categoria_label: AGREEMENT_CATEGORIES[agreement.categoria] ?? agreement.categoria,
      logo: agreement.imagen_url ?? null,
      empresa_convenio: agreement.empresa_convenio,
      descuento: agreement.descuento_porcentaje
        ? `${formatPercent(agreement.descuento_porcentaje)} dcto`
        : null,
      descripcion: agreement.beneficio || agreement.descripcion || null,
    }))

export default [
  get('rrhh.dashboard', { path: '/rrhh/portal', permission: MAY.seePortal }, () =>
    page('hr/portal/EmployeePortalHome', { portal: portalLists() }),
  ),
  get('rrhh.index', { path: '/rrhh', permission: MAY.seePanel }, () => page('hr/portal/HrDashboard')),
  post('portal.favoritos.store', { path: '/portal/favoritos', permission: MAY.seePortal }, ({ user }) => {
    // The link is later opened from the page, so beyond its length it must be a web address with
    // http or https.
    const { titulo, url } = validate(
      { titulo: [required, max(100)], url: [required, ...webLink] },
      { labels: { titulo: 'nombre', url: 'enlace' } },
    )
    // The owner is the person of the request, never a field of the form. The reply gives the new
    // id, by which the link can be removed.
    const link = favorites.create({ titulo, url, user_id: user.id })
    return { success: true, link: { id: link.id, titulo, url } }
  }),
  del(
    'portal.favoritos.destroy',
    { path: '/portal/favoritos/{favorito}', permission: MAY.seePortal },
    ({ params, user }) => {
      // Looked up by id and owner together: the id of somebody else's link finds nothing, leaves
      // that link alone and gets the same reply as one already removed.
      const link = favorites.first({ id: Number(params.favorito), user_id: user.id })
      // Gone is gone, whichever window took it away.
      if (link) favorites.remove(link.id)
      return { success: true }
    },
  ),
]
