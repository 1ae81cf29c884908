/*
 * Serves the pages of the customers' portal: home, tickets, calendar, the site with its contacts,
 * and projects. Everything starts from the signed-in person, whose service point decides which
 * tickets, activities, contacts and projects can be reached; an id in the address is only looked
 * for among those. Tickets and visits are copied field by field before they leave, so internal
 * data stays behind. Planned activities and dated tickets are merged into one list, which feeds
 * the home, the list of what comes next and the calendar.
 */
import { siteAddress } from '@/fieldservice/model/sites'
import { isFinished } from '@/fieldservice/model/tickets'
import { visitsOf } from '@/fieldservice/model/visits'
import { localDay, shownMoment, today } from '../../core/days'
import { filtered, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { notFound } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { personName } from '../../core/staff'
import { projectForPortal, projectListForPortal, projectsOfCompany } from '../../projects/forPortals'
import {
  activities,
  clients,
  type FieldTicket,
  servicePointContacts,
  servicePoints,
  services,
  ticketTypes,
} from '../records'
import { keepContact } from '../servicePoints/contacts'
import { shownSite } from '../servicePoints/shown'
import { type FieldPortalPerson, fieldPortal, firstPage, inSection, seesHome, ticketsOf } from './customers'

/**
 * Stands in for the site of a person who has none, so that the search for activities matches no
 * site instead of those without one.
 */
const NOWHERE = -1

/** Under way for the customer: somebody is on it, or has begun. */
const UNDER_WAY = ['en_ruta', 'en_camino', 'en_progreso', 'en_sitio', 'diagnostico', 'pausado']
/** Visits that ended without success haven't resolved anything. */
const RESOLVED = ['resuelto', 'resuelto_exitoso', 'cerrado']

/**
 * An empty date stays null, so that the page can tell it from a moment to show.
 */
const moment = (value: string | null | undefined) => (value ? shownMoment(value) : null)

/** What a customer may read in a list; the rest of a ticket is the company's own. */
const row = (ticket: Saved<FieldTicket>) => ({
  id: ticket.id,
  numero_ticket: ticket.numero_ticket,
  titulo: ticket.titulo,
  estado: ticket.estado,
  prioridad: ticket.prioridad,
  servicio: services.find(ticket.servicio_id)?.nombre ?? null,
  tecnico: personName(ticket.tecnico_id) ?? null,
  fecha_agendada: moment(ticket.fecha_agendada),
  updated_at: moment(ticket.updated_at),
})

/**
 * Throws for a person without a site, or whose site is gone, so callers can use the result
 * unchecked. The page of the site has to ask for `punto_servicio_id` first, because it also opens
 * without one.
 */
const siteOf = ({ punto_servicio_id }: FieldPortalPerson) => {
  const point = servicePoints.find(punto_servicio_id)
  if (!point) throw notFound()
  return point
}

/** What its own people read of a site. */
function ownSite(person: FieldPortalPerson) {
  const { id, nombre, direccion, numero_direccion, comuna, latitud, longitud, activo, ...rest } = shownSite(
    siteOf(person),
  )
  // Only the names listed here leave the rest, so a field added to shownSite doesn't reach
  // customers until somebody adds it here too.
  const { codigo_referencia, contactos, contactos_activos, horarios } = rest
  const place = { direccion, numero_direccion, comuna, latitud, longitud }
  return { id, nombre, codigo_referencia, ...place, activo, contactos, contactos_activos, horarios }
}

/** What the calendar calls a visit that a coordinator has agreed on. */
function stateOf({ estado, fecha_agendada, historial_visitas }: FieldTicket): string {
  // The date is certain to be there: plannedFor asks for a state only where a ticket has one.
  const day = localDay(fecha_agendada!)
  if (estado === 'cancelado') return 'cancelada'
  // Tested before the visits and isFinished, so that a failed visit keeps its own name and isn't
  // shown as completed.
  if (estado === 'resuelto_sin_exito') return estado
  // The ticket may go on: that visit is over.
  const wasThere = historial_visitas.some(({ fecha_cierre }) => fecha_cierre && localDay(fecha_cierre) >= day)
  // With a visit planned for the 10th, one closed on the 9th was an earlier one and leaves it
  // pending; one closed on the 10th or later completes it, even if the ticket is still open.
  if (wasThere || isFinished({ estado })) return 'completada'
  if (UNDER_WAY.includes(estado)) return 'en_progreso'
  // A visit planned for today is still to come; it becomes overdue tomorrow.
  return day < today() ? 'vencida' : 'programada'
}

/** What is planned for a site: the company's own activities, and the visits of its tickets. */
const plannedFor = (person: FieldPortalPerson) => [
  ...activities.where({ punto_servicio_id: person.punto_servicio_id ?? NOWHERE }),
  ...ticketsOf(person).flatMap(ticket =>
    ticket.fecha_agendada
      ? [
          {
            // Both count from one.
            id: `ticket-${ticket.id}`,
            titulo: ticket.titulo,
            descripcion: ticket.descripcion,
            fecha_programada: ticket.fecha_agendada,
            fecha_fin: null,
            estado: stateOf(ticket),
            prioridad: ticket.prioridad,
            tipo: ticketTypes.find(ticket.tipo_ticket_id)?.nombre,
            punto_servicio_id: ticket.punto_servicio_id,
            tecnico_id: ticket.tecnico_id,
          },
        ]
      : [],
  ),
]

/** Its first and its last day: some take several. */
const daysOf = ({ fecha_programada, fecha_fin }: { fecha_programada: string; fecha_fin?: string | null }) =>
  [localDay(fecha_programada), localDay(fecha_fin || fecha_programada)] as const

/**
 * The last day decides, so work from the 3rd to the 5th is still listed on the 5th. Overdue visits
 * have another state and drop out. The earliest comes first, which is the one the home shows as
 * next.
 */
const upcoming = (person: FieldPortalPerson) =>
  plannedFor(person)
    .filter(
      activity =>
        ['programada', 'reprogramada', 'en_progreso'].includes(activity.estado) &&
        daysOf(activity)[1] >= today(),
    )
    .sort((a, b) => a.fecha_programada.localeCompare(b.fecha_programada))
    .slice(0, 8)
    .map(({ id, titulo, fecha_programada, prioridad, punto_servicio_id }) => ({
      id,
      titulo,
      fecha_programada,
      prioridad,
      punto_servicio: { nombre: servicePoints.find(punto_servicio_id)?.nombre ?? '' },
    }))

/** Projects of a site are those of its client's company. */
const projectsOf = (person: FieldPortalPerson) => {
  // The way leads from the site to its client and on to the client's company in the CRM. If a link
  // is missing, null is passed on as the company.
  const client = clients.find(servicePoints.find(person.punto_servicio_id)?.cliente_id)
  return projectsOfCompany(client?.crm_empresa_id ?? null)
}

const ownContact = (person: FieldPortalPerson, id: string | undefined) => {
  const contact = servicePointContacts.findOrFail(id)
  // The id comes from the address, so a contact of another site is answered as if it didn't exist.
  // Both changing and removing go through here.
  if (contact.punto_servicio_id !== siteOf(person).id) throw notFound()
  return contact
}

export default [
  get(
    'fieldservice.portal.dashboard',
    { path: fieldPortal.inPortal(''), guard: fieldPortal.guard },
    ({ user }) => {
      // This route names no section, so it sends away those who may not see the home itself.
      if (!seesHome(user)) return redirect(firstPage(user))
      const tickets = ticketsOf(user)
      const open = tickets.filter(ticket => !isFinished(ticket))
      // The first two figures don't overlap: of five open tickets with two under way, three count
      // as open and two as in progress. Finished tickets count as resolved only in the states of
      // RESOLVED, so a cancelled one isn't among them.
      const underWay = open.filter(({ estado }) => UNDER_WAY.includes(estado))
      return page('fieldservice/portal/FieldServicePortalDashboard', {
        resumen: {
          abiertos: open.length - underWay.length,
          en_curso: underWay.length,
          resueltos: tickets.filter(({ estado }) => RESOLVED.includes(estado)).length,
        },
        proxima: upcoming(user)[0] ?? null,
        tickets: tickets.toReversed().slice(0, 5).map(row),
      })
    },
  ),

  get('fieldservice.portal.tickets', inSection('tickets', 'mis-tickets'), ({ user }) => {
    // Search and filters run over the person's own tickets, so no filter can widen the list beyond
    // them.
    const rows = filtered(ticketsOf(user), {
      search: ['numero_ticket', 'titulo'],
      filters: ['estado', 'prioridad'],
      sort: '-id',
    })
    // The page is cut before `row` is applied, so services and technicians are looked up for 15
    // tickets at most.
    const { data, ...place } = linked(rows, { size: 15 })
    return page('fieldservice/portal/tickets/MisTickets', {
      tickets: { data: data.map(row), ...place },
      filters: sentFilters(),
    })
  }),

  get(
    'fieldservice.portal.tickets.show',
    inSection('tickets', 'mis-tickets/{ticket}'),
    ({ user, params }) => {
      // Looked for among the person's own tickets rather than in the whole collection. One of
      // another site, one done for a former client and an id that isn't a number all end as not
      // found.
      const ticket = ticketsOf(user).find(({ id }) => id === Number(params.ticket))
      if (!ticket) throw notFound()
      return page('fieldservice/portal/tickets/FieldPortalTicketDetalle', {
        ticket: {
          ...row(ticket),
          descripcion: ticket.descripcion,
          tipo: ticketTypes.find(ticket.tipo_ticket_id)?.nombre ?? null,
          lugar: ticket.ubicacion_descripcion,
          direccion: siteAddress(shownSite(siteOf(user))) ?? null,
          created_at: moment(ticket.created_at),
          fecha_cierre: moment(ticket.fecha_cierre),
          visitas: visitsOf(ticket.historial_visitas).map(visit => ({
            numero_visita: visit.numero_visita,
            resultado: visit.resultado,
            fecha_cierre: moment(visit.fecha_cierre),
            tecnico_datos: visit.tecnico_datos?.nombre ? { nombre: visit.tecnico_datos.nombre } : null,
            series: visit.series?.map(({ serie, modelo }) => ({ serie, modelo })),
            direccion_retiro: visit.direccion_retiro,
            nombre_entrega: visit.nombre_entrega,
            contacto_entrega: visit.contacto_entrega,
            tipo_contacto: visit.tipo_contacto,
            motivo_cierre: visit.motivo_cierre,
            observaciones: visit.observaciones,
            fotos: visit.fotos,
            firmas: visit.firmas,
            cue: visit.cue?.numero_cue ? { numero_cue: visit.cue.numero_cue } : null,
          })),
        },
      })
    },
  ),

  get('fieldservice.portal.actividades', inSection('actividades', 'actividades'), ({ user }) =>
    page('fieldservice/portal/activities/Actividades', { proximas: upcoming(user) }),
  ),
  get(
    'fieldservice.portal.actividades.eventos',
    inSection('actividades', 'actividades/eventos'),
    ({ user, query }) => {
      // Only the day of each bound is kept. A missing bound becomes empty text, which leaves that
      // side open in the filter below.
      const from = String(query.start ?? '').slice(0, 10)
      const to = String(query.end ?? '').slice(0, 10)
      return plannedFor(user)
        .filter(activity => {
          // An activity is shown if it overlaps the period at all: from the 3rd to the 5th, it
          // appears in a period that starts on the 5th. Both bounds are included.
          const [first, last] = daysOf(activity)
          return (!from || last >= from) && (!to || first <= to)
        })
        .map(activity => ({
          id: activity.id,
          title: activity.titulo,
          start: activity.fecha_programada,
          end: activity.fecha_fin ?? null,
          estado: activity.estado,
          prioridad: activity.prioridad,
          tipo: activity.tipo ?? null,
          punto_servicio: servicePoints.find(activity.punto_servicio_id)?.nombre ?? null,
          tecnico: personName(activity.tecnico_id) ?? null,
          descripcion: activity.descripcion ?? null,
        }))
    },
  ),

  get('fieldservice.portal.local', inSection('local', 'mi-local'), ({ user }) =>
    page('fieldservice/portal/site/MiLocal', {
      punto: user.punto_servicio_id ? ownSite(user) : null,
      tickets: ticketsOf(user).toReversed().slice(0, 20).map(row),
      googleMapsApiKey: process.env.GOOGLE_MAPS_API_KEY ?? null,
    }),
  ),
  post('fieldservice.portal.local.contactos.store', inSection('local', 'mi-local/contactos'), ({ user }) => {
    // The site is taken from the person and not from the request, so a contact can't be added
    // elsewhere.
    keepContact(siteOf(user).id)
    return back().with({ success: 'Contacto agregado' })
  }),
  put(
    'fieldservice.portal.local.contactos.update',
    inSection('local', 'mi-local/contactos/{contacto}'),
    ({ user, params }) => {
      // ownContact runs before anything is kept, so a contact of another site stops the change.
      keepContact(siteOf(user).id, ownContact(user, params.contacto).id)
      return back().with({ success: 'Contacto actualizado' })
    },
  ),
  del(
    'fieldservice.portal.local.contactos.destroy',
    inSection('local', 'mi-local/contactos/{contacto}'),
    ({ user, params }) => {
      servicePointContacts.remove(ownContact(user, params.contacto).id)
      return back().with({ success: 'Contacto eliminado' })
    },
  ),

  get('fieldservice.portal.proyectos', inSection('proyectos', 'mis-proyectos'), ({ user }) =>
    page(
      'fieldservice/portal/projects/FieldServicePortalProyectosIndex',
      projectListForPortal(projectsOf(user)),
    ),
  ),
  get(
    'fieldservice.portal.proyectos.show',
    inSection('proyectos', 'mis-proyectos/{proyecto}'),
    ({ user, params }) => {
      // Only the projects of the client's own company are searched, so the id of another one finds
      // nothing.
      const project = projectsOf(user).find(({ id }) => id === Number(params.proyecto))
      if (!project) throw notFound()
      return page('fieldservice/portal/projects/FieldServicePortalProyectoShow', projectForPortal(project))
    },
  ),
]
