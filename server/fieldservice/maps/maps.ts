/*
 * Serves two maps: one of the present, with people's newest positions and current tickets, and one
 * of the trails within a span of days. Track points pass through userPlace for both. A ticket
 * stands where its work place has coordinates; on the first map, sites that lack them are listed
 * apart by unplaced. For the trails, the query is first brought into a Span, which then filters
 * points, visits and expected sites alike.
 */
import type { TrailPlace } from '@/fieldservice/maps/MapaRecorridosGps.screen'
import type { MapLocationRecord, MapState, UnplacedSite } from '@/fieldservice/maps/mapRecord'
import { addressOf, positionOf, workPlace } from '@/fieldservice/model/place'
import { isFinished, ticketStates } from '@/fieldservice/model/tickets'
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { now } from '../../core/clock'
import { dayOf, localDay, today } from '../../core/days'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { users } from '../../core/staff'
import { type TrackPoint, trackPoints } from '../../device/gpsTrack'
import { ownCompany } from '../ownCompany'
import { MAY } from '../permissions'
import { clients, fieldTickets, servicePoints, shownTicket } from '../records'
import { gpsConfigs } from './tracking'

/**
 * Also decides which states the map offers and in what order, as STATES is built from these
 * entries.
 */
const COLOURS: Record<string, string> = {
  pendiente: 'yellow',
  asignado: 'blue',
  en_ruta: 'cyan',
  en_sitio: 'purple',
  en_progreso: 'orange',
  pausado: 'amber',
  en_espera: 'violet',
  resuelto_exitoso: 'green',
  resuelto_sin_exito: 'red',
}
const STATES: MapState[] = Object.entries(COLOURS).map(([value, color]) => ({
  value,
  label: ticketStates.label(value),
  color,
}))

/** What the maps stand on. An empty address leaves the ground plain. */
function tiles() {
  const url = process.env.MAP_TILES_URL ?? 'https://tile.openstreetmap.org/{z}/{x}/{y}.png'
  return url ? { url, attribution: process.env.MAP_TILES_ATTRIBUTION ?? '© OpenStreetMap' } : null
}
const avatarServiceUrl = () => process.env.AVATAR_SERVICE_URL ?? null

/**
 * Picks single fields, so that the rest of the user record doesn't go out to the browser.
 */
function personOf(id: number | null | undefined) {
  const user = users.find(id)
  if (!user) return null
  const { nombre, apellido, email, foto_perfil_url } = user
  return { id: user.id, nombre, apellido, email, foto_perfil_url: foto_perfil_url ?? null }
}

const userPlace = (point: TrackPoint): MapLocationRecord => ({
  id: point.id,
  tipo_ubicacion: 'usuario',
  user_id: point.user_id,
  user: personOf(point.user_id),
  latitud: point.latitude,
  longitud: point.longitude,
  accuracy: point.accuracy,
  speed: point.speed,
  tracked_at: point.tracked_at,
  sync_status: 'synced',
})

const DAY_MS = 86_400_000

/** Everybody's newest position of the last day. */
function people(): MapLocationRecord[] {
  const newest = new Map<number, TrackPoint>()
  // Reaches back 24 hours, not to midnight: at 08:00 it still takes in yesterday's points from
  // 08:00 on.
  const since = now() - DAY_MS
  for (const point of trackPoints.where(({ tracked_at }) => Date.parse(tracked_at) > since)) {
    const known = newest.get(point.user_id)
    // Compares the times as text, which needs them all in the same ISO form, as toISOString gives
    // it. Of two points with equal times the first one found stays.
    if (!known || known.tracked_at < point.tracked_at) newest.set(point.user_id, point)
  }
  return [...newest.values()].map(userPlace)
}

/** What is open, and what was done today. */
const present = () => {
  // The closing time is turned into a local day before comparing, because near midnight the day in
  // UTC can be another one.
  const isOfToday = ({ fecha_cierre }: { fecha_cierre?: string | null }) =>
    Boolean(fecha_cierre) && localDay(fecha_cierre!) === today()
  return fieldTickets.where(ticket => !isFinished(ticket) || isOfToday(ticket))
}

/** What of it stands nowhere, by the place that lacks its coordinates. */
function unplaced(): UnplacedSite[] {
  const sites = new Map<string, UnplacedSite>()
  for (const { punto_servicio_id, cliente_id } of present()) {
    // The service point goes before the client, who stands in when the ticket has no point or it
    // isn't found.
    const site = servicePoints.find(punto_servicio_id) ?? clients.find(cliente_id)
    if (!site || positionOf(site)) continue
    // Tickets without a service point share a key per client, while different points of one client
    // stay apart. Two tickets at the same point give one entry with tickets 2.
    const key = `${punto_servicio_id ?? ''} ${cliente_id}`
    const tickets = (sites.get(key)?.tickets ?? 0) + 1
    sites.set(key, { nombre: site.nombre, tickets, punto_servicio_id, cliente_id })
  }
  return [...sites.values()]
}

function tickets(): MapLocationRecord[] {
  return present().flatMap(record => {
    const ticket = shownTicket(record)
    const place = positionOf(workPlace(ticket))
    // A ticket without coordinates can't be drawn and is left out here.
    if (!place) return []
    const { punto_servicio } = ticket
    const client = clients.find(ticket.cliente_id)
    return {
      id: ticket.id,
      tipo_ubicacion: 'ticket',
      latitud: place.lat,
      longitud: place.lng,
      numero_ticket: ticket.numero_ticket,
      titulo: ticket.titulo,
      estado: ticket.estado,
      estado_texto: ticketStates.label(ticket.estado),
      prioridad: ticket.prioridad,
      prioridad_texto: priorities.label(ticket.prioridad),
      servicio: ticket.servicio?.nombre,
      tipo_ticket: ticket.tipo_ticket?.nombre,
      equipo_marca_modelo: ticket.equipo_marca_modelo,
      equipo_serie: ticket.equipo_serie,
      fecha_creacion: ticket.created_at,
      fecha_agendada: ticket.fecha_agendada,
      fecha_resolucion: ticket.fecha_cierre,
      tecnico_asignado: personOf(ticket.tecnico_id),
      coordinador: personOf(ticket.coordinador_id),
      punto_servicio: punto_servicio && {
        nombre: punto_servicio.nombre,
        codigo_referencia: punto_servicio.codigo_referencia,
        direccion: [punto_servicio.direccion, punto_servicio.numero_direccion].filter(Boolean).join(' '),
        comuna: punto_servicio.comuna?.nombre,
      },
      cliente: client && {
        nombre: client.nombre || client.razon_social,
        telefono: client.telefono,
        email: client.email,
        direccion: client.direccion,
      },
    }
  })
}

/**
 * Both days count as part of the span. They are written YYYY-MM-DD, so comparing them as text
 * gives the order of the calendar; if first lies after last, no day is in it. An undefined user
 * stands for everybody.
 */
type Span = { first: string; last: string; user: number | undefined }
const isIn = ({ first, last }: Span, day: string) => day >= first && day <= last

const RESULT_ICONS: Record<string, TrailPlace['icono']> = {
  exitoso: 'exitoso',
  sin_exito: 'no_exitoso',
  en_espera: 'coordinado',
}

/** Visits that ended in these days, and the sites where somebody is expected. */
function workPlaces(span: Span): TrailPlace[] {
  return fieldTickets.all().flatMap(record => {
    const ticket = shownTicket(record)
    const site = positionOf(workPlace(ticket))
    // Without a chosen user, visits and tickets that have no technician pass too; with one, they
    // drop out.
    const isMeant = (user?: number | null) => span.user === undefined || span.user === user
    const nombre = `${ticket.numero_ticket} · ${ticket.punto_servicio?.nombre ?? ticket.titulo}`
    const visits = ticket.historial_visitas.flatMap((visit, index): TrailPlace[] => {
      // Where the visit itself was recorded counts more than the site, which stands in if the
      // visit has no coordinates.
      const place = positionOf(visit) ?? site
      // A visit without a closing time hasn't ended and gives no mark.
      const { fecha_cierre, tecnico_datos } = visit
      if (!place || !fecha_cierre || !isIn(span, dayOf(fecha_cierre)) || !isMeant(tecnico_datos?.id))
        return []
      return [
        {
          id: `visita ${ticket.id} ${index}`,
          icono: RESULT_ICONS[visit.resultado ?? ''] ?? 'coordinado',
          latitud: place.lat,
          longitud: place.lng,
          nombre,
          detalle: tecnico_datos?.nombre,
        },
      ]
    })
    // A finished ticket isn't expected anywhere, even if its appointment falls within the span.
    const isExpected =
      !isFinished(ticket) && ticket.fecha_agendada && isIn(span, dayOf(ticket.fecha_agendada))
    // The visits are returned even if the site itself isn't shown, so a ticket can give visits, a
    // site, both or nothing.
    if (!site || !isExpected || !isMeant(ticket.tecnico_id)) return visits
    return [
      ...visits,
      {
        id: `sitio ${ticket.id}`,
        icono: ticket.tecnico_id ? 'comercio_usuario' : 'comercio_activo',
        latitud: site.lat,
        longitud: site.lng,
        nombre,
        detalle: addressOf(ticket.punto_servicio),
        user_id: ticket.tecnico_id,
      },
    ]
  })
}

/**
 * The zones come from the settings and don't depend on the chosen days or user.
 */
const watchedAreas = (): TrailPlace[] =>
  gpsConfigs.where({ geofence_enabled: true }).map(config => ({
    id: `zona ${config.id}`,
    icono: 'geofence',
    latitud: config.geofence_lat,
    longitud: config.geofence_lng,
    nombre: 'Geofence',
    detalle: `${config.geofence_radius_meters} m`,
    radio: config.geofence_radius_meters,
  }))

/**
 * A missing parameter, a repeated one or other text doesn't match the pattern and gives the usual
 * day.
 */
const asDay = (sent: unknown, usual: string) =>
  /^\d{4}-\d\d-\d\d$/.test(String(sent)) ? String(sent) : usual

export default [
  get('fieldservice.mapa', { path: '/fieldservice/{empresa}/mapa', permission: MAY.seeMap }, visit => {
    ownCompany(visit)
    // The key only chooses the screen here; both screens get the same props.
    const screen = process.env.GOOGLE_MAPS_API_KEY ? 'GoogleMapView' : 'MapView'
    return page(`fieldservice/maps/${screen}`, {
      ubicaciones: () => [...people(), ...tickets()],
      sinCoordenadas: unplaced,
      estados: STATES,
      mosaicos: tiles(),
      avatarServiceUrl: avatarServiceUrl(),
    })
  }),

  get(
    'fieldservice.gps.recorridos',
    { path: '/fieldservice/{empresa}/gps/recorridos', permission: MAY.seeTrails },
    visit => {
      ownCompany(visit)
      const { query } = visit
      // Worked out first because it is also the usual value of the first day: with hasta alone the
      // span is that single day, with neither it is today.
      const last = asDay(query.hasta, today())
      // A usuario that is missing, zero or not a number ends up undefined, which means everybody.
      const span: Span = {
        first: asDay(query.desde, last),
        last,
        user: Number(query.usuario) || undefined,
      }
      // Points hold a moment, so they are turned into a local day before they are compared with
      // the span.
      const isMeant = (point: TrackPoint) =>
        (span.user === undefined || span.user === point.user_id) && isIn(span, localDay(point.tracked_at))
      // Taken from all points, not from those in the span, so the choice of people stays the same
      // whichever days are shown.
      const tracked = new Set(trackPoints.all().map(({ user_id }) => user_id))
      return page('fieldservice/maps/MapaRecorridosGps', {
        ubicaciones: () => trackPoints.where(isMeant).map(userPlace),
        lugares: () => [...workPlaces(span), ...watchedAreas()],
        usuarios: users
          .where(({ id }) => tracked.has(id))
          .map(person => ({ id: person.id, nombre: fullName(person) })),
        filters: { usuario: span.user ?? null, desde: span.first, hasta: span.last },
        incluyeHoy: span.last >= today(),
        mosaicos: tiles(),
      })
    },
  ),
]
