/*
 * Holds the field service's stored rows and the few functions that read or write them for pages.
 * Rows keep ids; names are looked up at reading time by shownTicket and shownPoint, so a renamed
 * client or service shows its new name at once. A ticket is born in openFieldTicket, which gives
 * it its number and first history entry, and later goes through changeFieldTicket, which adds one
 * entry per change. Loading the module also has effects: it registers unfinished tickets as open
 * work of their technician, hands the tickets to the service desk's watchers, and begins to keep
 * the names of removed stock locations.
 */
import type {
  EquipmentTypeRecord,
  ServiceCategoryRecord,
  ServiceRecord,
  TicketTypeRecord,
} from '@/fieldservice/model/catalogue'
import type { FieldServiceClientRecord } from '@/fieldservice/model/clients'
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import type {
  EquipmentCustomFieldRecord,
  EquipmentRecord,
  StockLocationRecord,
  StockMovementRecord,
} from '@/fieldservice/model/equipment'
import type { FieldServiceRate, RatePriceRow } from '@/fieldservice/model/rates'
import type { SiteNote, WeeklyHoursRow } from '@/fieldservice/model/sites'
import type {
  FieldServiceTicketRecord,
  ServicePointContactRecord,
  TicketChange,
} from '@/fieldservice/model/tickets'
import { isFinished } from '@/fieldservice/model/tickets'
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { fullName } from '@/lib/people'
import { communes, regions } from '../accounts/geography/records'
import { holdsWork } from '../accounts/users/openWork'
import { nowIso } from '../core/clock'
import { collection, type New, type Saved } from '../core/records'
import { type StaffUser, users } from '../core/staff'
import { sendsTechnicians, watchHands } from '../servicedesk/visit/formerHands'

type Text = string | null

/**
 * The two counts are left out of the stored type, so they have to be worked out from the services
 * whenever a category is shown.
 */
export const serviceCategories = collection<
  Omit<ServiceCategoryRecord, 'subcategorias_count' | 'servicios_count'>
>('fs_categorias', { defaults: { color: '#3B82F6', icono: '🔧', orden: 1, activo: true } })
export const services = collection<ServiceRecord>('fs_servicios', { defaults: { orden: 1, activo: true } })
export const equipmentTypes = collection<EquipmentTypeRecord>('fs_tipos_equipo', {
  defaults: { orden: 1, activo: true },
})

/** A type belongs to one service; its equipment is replaced as a whole. */
export type StoredTicketType = Omit<TicketTypeRecord, 'tipos_equipo'> & {
  servicio_id: number
  /**
   * Holds ids of equipmentTypes. An edit sends the full list, since what is written takes the
   * place of what was there.
   */
  tipos_equipo_ids: number[]
}
export const ticketTypes = collection<StoredTicketType>('fs_tipos_ticket', {
  defaults: { prioridad: 'media', tipos_equipo_ids: [] },
})
export const dynamicFields = collection<Omit<DynamicFieldRecord, 'tipo_ticket' | 'es_campo_base'>>(
  'fs_campos_dinamicos',
  { defaults: { requerido: false, orden: 1, opciones: [] } },
)

/** Clients, their sites and the people there. */
export type StoredClient = Omit<FieldServiceClientRecord, 'contacto_id' | 'empresa_id'> & {
  /** Called as in the CRM, whose merges look for them. */
  crm_contacto_id?: number | null
  crm_empresa_id?: number | null
}
export const clients = collection<StoredClient>('fs_clientes', { defaults: { activo: true } })
export type StoredServicePoint = {
  id: number
  cliente_id: number
  nombre: string
  documento?: Text
  activo?: boolean
  horarios?: WeeklyHoursRow[]
  notas?: SiteNote[]
  codigo_referencia?: Text
  direccion?: Text
  numero_direccion?: Text
  comuna_id?: number | null
  latitud?: number | null
  longitud?: number | null
}
export const servicePoints = collection<StoredServicePoint>('fs_puntos_servicio')
/**
 * The site's id is added to the contact here. A row without activo counts as active, because
 * peopleAt drops only those where it is exactly false.
 */
export const servicePointContacts = collection<
  ServicePointContactRecord & { punto_servicio_id: number; activo?: boolean }
>('fs_puntos_contactos')

/** Whom to ask for at a site, the main contact first. */
export const peopleAt = (site: number | null | undefined) =>
  servicePointContacts
    .where(({ punto_servicio_id, activo }) => punto_servicio_id === site && activo !== false)
    .sort((one, other) => Number(other.es_principal ?? 0) - Number(one.es_principal ?? 0))

/** Whom to call for a ticket: the client itself where no site was chosen. */
export function peopleFor({ cliente_id, punto_servicio_id }: FieldTicket): ServicePointContactRecord[] {
  // A chosen site wins: the client is looked up only when punto_servicio_id is empty.
  const client = punto_servicio_id ? undefined : clients.find(cliente_id)
  // Reached with a site, or with neither site nor a known client. A site without contacts gives an
  // empty list; it doesn't fall back to the client.
  if (!client) return peopleAt(punto_servicio_id)
  const { id, nombre: nombre_completo, telefono, email } = client
  const datos: ServicePointContactRecord['datos'] = []
  if (telefono) datos.push({ tipo: 'telefono', valor: telefono })
  if (email) datos.push({ tipo: 'email', valor: email })
  // The client stands in as a single contact under its own client id, so this id must not be used
  // to look up servicePointContacts. With neither telephone nor email there is nobody to call, and
  // the list is empty.
  return datos.length > 0 ? [{ id, nombre_completo, datos }] : []
}

// What the company owns and lends.
export type StoredEquipment = Omit<EquipmentRecord, 'tipo_equipo' | 'ubicacion' | 'campo_valores'> & {
  /**
   * Keyed by the id of the custom field: { 2: 'Compra' } is the answer to the field with id 2.
   */
  valores: Record<string, string>
}
export const equipment = collection<StoredEquipment>('fs_equipos', {
  defaults: { estado: 'disponible', condicion: 'bueno', valores: {} },
})
export const equipmentFields = collection<Omit<EquipmentCustomFieldRecord, 'tipo_equipo'>>(
  'fs_campos_equipos',
  { defaults: { requerido: false, opciones: [], orden: 1, activo: true } },
)
export const stockLocations = collection<Omit<StockLocationRecord, 'punto_servicio' | 'responsable'>>(
  'fs_ubicaciones_inventario',
  { defaults: { tipo: 'bodega', activo: true } },
)
/** What equipment went through is still told by name. */
export const formerLocations = collection<{ id: number; nombre: string }>('fs_ubicaciones_eliminadas')
// Movements and history keep only location ids. The copy is stored under the same id, so an old
// origin or destination can still be turned into a name after the location is gone.
stockLocations.whenSaved(({ action, record: { id, nombre } }) => {
  if (action === 'removed') formerLocations.replace({ id, nombre })
})
export type StoredMovement = Omit<StockMovementRecord, 'origen' | 'destino' | 'items_count'> & {
  /** Where each piece was and how it stood before, for whoever takes the movement back. */
  items: { equipo_id: number; codigo: string; ubicacion_id: number | null; estado: string }[]
  usuario_id: number
}
export const stockMovements = collection<StoredMovement>('fs_movimientos_inventario', {
  defaults: { estado: 'completado' },
})
/**
 * One row per step of a piece. A null de_id means it came from no known place, as at its
 * registration; a null a_id means it left for none.
 */
export const equipmentHistory = collection<{
  id: number
  equipo_id: number
  accion: string
  de_id: number | null
  a_id: number | null
  usuario_id: number
  observacion?: Text
}>('fs_historial_equipos')

// What work costs.
export const rates = collection<Omit<FieldServiceRate, 'precios'>>('fs_tarifas', {
  defaults: { tipo: 'fija', moneda: 'CLP', activo: true },
})
/**
 * A rate's prices are rows of their own, tied to it by tarifa_id, which is why the rate's type
 * above leaves out precios.
 */
export const ratePrices = collection<RatePriceRow>('fs_tarifas_precios')

/** Planned work that clients see in their calendar. */
export const activities = collection<{
  id: number
  titulo: string
  descripcion?: Text
  fecha_programada: string
  fecha_fin?: Text
  estado: string
  prioridad: string
  tipo?: Text
  punto_servicio_id: number
  tecnico_id?: number | null
}>('fs_actividades')

export type FieldTicket = {
  id: number
  /** One sequence for all services of all companies, as the number says. */
  numero_ticket: string
  titulo: string
  descripcion?: Text
  estado: string
  prioridad: string
  servicio_id: number
  tipo_ticket_id?: number | null
  tipo_equipo_id?: number | null
  equipo_marca_modelo?: Text
  equipo_serie?: Text
  cliente_id: number
  /**
   * Empty when the work is at the client itself; peopleFor then offers the client's own telephone
   * and email.
   */
  punto_servicio_id?: number | null
  ubicacion_descripcion?: Text
  /**
   * The open work count, sendsTechnicians and watchHands all go by this field, so handing a ticket
   * over means changing it here.
   */
  tecnico_id?: number | null
  coordinador_id?: number | null
  solicitante_id?: number | null
  fecha_agendada?: Text
  observaciones?: Text
  /**
   * Answers to the dynamic fields: one string, or a list where a field takes several.
   */
  campos_dinamicos: Record<string, string | string[]>
  /**
   * changeFieldTicket builds the new list from the ticket it is handed, so pass the current row:
   * an older copy would drop the entries written since. It sets historial after the other changes,
   * so a historial among them has no effect.
   */
  historial: TicketChange[]
  /**
   * New visits must be added at the end, because watchHands compares lengths and looks at the last
   * entry.
   */
  historial_visitas: FieldServiceVisitRecord[]
  cue?: { numero_cue: string } | null
  fecha_cierre?: Text
}
export const fieldTickets = collection<FieldTicket>('fs_tickets', {
  defaults: {
    estado: 'pendiente',
    prioridad: 'media',
    campos_dinamicos: {},
    historial: [],
    historial_visitas: [],
  },
})

// Counts tickets where the person is the technician. Being coordinator or requester of a ticket
// doesn't count as open work here.
holdsWork('ticket de terreno', 'tickets de terreno', person =>
  fieldTickets.count(one => one.tecnico_id === person && !isFinished(one)),
)

// Nobody says when they set out for one.
sendsTechnicians(fieldTickets, 'tecnico_id', ticket => !isFinished(ticket))
watchHands(fieldTickets, {
  // A finished ticket is in nobody's hands, even though its tecnico_id stays filled.
  atWork: ticket => (isFinished(ticket) ? null : ticket.tecnico_id),
  // Compares the ticket after and before a write. From two visits to three, the third is judged;
  // with equal lengths nothing is, so correcting an older entry doesn't count as a visit.
  isVisited: ({ historial_visitas: now }, { historial_visitas: then }) => {
    const last = now.length > then.length ? now.at(-1) : undefined
    // The desk gave it up: its technician may have been there all the same.
    return last !== undefined && !(last.anotada && last.resultado === 'sin_exito')
  },
})

/**
 * Passes on three fields only, so the rest of the staff record never reaches a page. No user found
 * gives null.
 */
const personOf = (id?: number | null) => {
  const user = users.find(id)
  return user ? { id: user.id, nombre: user.nombre, apellido: user.apellido } : null
}
export const named = (record: { id: number; nombre: string } | undefined) =>
  record ? { id: record.id, nombre: record.nombre } : null

type Called = { nombre: string }
/**
 * Numeric order puts "Bodega 2" before "Bodega 10", and Spanish rules sort ñ after n. Building the
 * collator once spares doing so at each comparison.
 */
const alphabet = new Intl.Collator('es', { numeric: true })
export const byName = (one: Called, other: Called) => alphabet.compare(one.nombre, other.nombre)

/** Clients, sites and places for a select, in the order in which people look for them. */
export const choicesOf = (rows: readonly { id: number; nombre: string }[]) =>
  rows.map(({ id, nombre }) => ({ id, nombre })).sort(byName)

/**
 * The region isn't stored with the site but follows from its commune, so without a commune both
 * come out null. The stored fields, comuna_id among them, stay beside the names.
 */
export function shownPoint(point: StoredServicePoint | undefined) {
  if (!point) return null
  const commune = communes.find(point.comuna_id)
  const region = regions.find(commune?.region_id)
  return {
    ...point,
    comuna: commune ? { id: commune.id, nombre: commune.nombre } : null,
    region: region ? { id: region.id, nombre: region.nombre } : null,
  }
}

/** The ticket as pages receive it: names in place of ids, the ids beside them. */
export function shownTicket(ticket: Saved<FieldTicket>): FieldServiceTicketRecord & Saved<FieldTicket> {
  // The service and the client are fetched ahead because several of their fields are used; the
  // service also leads on to its category. A row that no longer exists becomes null instead of
  // failing the page.
  const service = services.find(ticket.servicio_id)
  const client = clients.find(ticket.cliente_id)
  return {
    ...ticket,
    servicio: service
      ? { ...named(service), categoria: named(serviceCategories.find(service.categoria_id)) }
      : null,
    tipo_ticket: named(ticketTypes.find(ticket.tipo_ticket_id)),
    tipo_equipo: named(equipmentTypes.find(ticket.tipo_equipo_id)),
    cliente: client
      ? {
          id: client.id,
          nombre: client.nombre,
          razon_social: client.razon_social,
          direccion: client.direccion,
          latitud: client.latitud,
          longitud: client.longitud,
        }
      : null,
    punto_servicio: shownPoint(servicePoints.find(ticket.punto_servicio_id)),
    tecnico: personOf(ticket.tecnico_id),
    coordinador: personOf(ticket.coordinador_id),
    solicitante: personOf(ticket.solicitante_id),
  }
}

type Done = { accion: string; descripcion: string }

/**
 * Ids count within one ticket: after entries 1, 2 and 5 comes 6. The 0 covers an empty history or
 * no ticket at all, so the first entry gets 1.
 */
const entry = (ticket: Pick<FieldTicket, 'historial'> | undefined, author: StaffUser, done: Done) => ({
  id: Math.max(0, ...(ticket?.historial ?? []).map(({ id }) => id)) + 1,
  ...done,
  usuario: { nombre: author.nombre, apellido: author.apellido },
  created_at: nowIso(),
})

/** Every write to a ticket goes through here: it stands in the ticket's history under who did it. */
export const changeFieldTicket = (
  author: StaffUser,
  ticket: Saved<FieldTicket>,
  changes: Partial<FieldTicket>,
  done: Done,
): Saved<FieldTicket> =>
  fieldTickets.update(ticket.id, {
    ...changes,
    historial: [...ticket.historial, entry(ticket, author, done)],
  })

/**
 * The number and the history are set after the draft is spread, so a draft can't bring its own.
 * With no ticket yet, entry starts the history at id 1.
 */
export function openFieldTicket(author: StaffUser, draft: Omit<New<FieldTicket>, 'numero_ticket'>) {
  return fieldTickets.create({
    ...draft,
    numero_ticket: nextNumber(),
    historial: [
      entry(undefined, author, { accion: 'creado', descripcion: `${fullName(author)} creó el ticket` }),
    ],
  } as New<FieldTicket>)
}

/**
 * Looks across all companies and takes the highest number plus one: slice(4) turns KVR-1042 into
 * 1042, and the next is KVR-1043. Anything that isn't a number there counts as 0, so with no
 * tickets the first is KVR-1.
 */
function nextNumber(): string {
  const numbers = fieldTickets.everywhere
    .all()
    .map(({ numero_ticket }) => Number(numero_ticket.slice(4)) || 0)
  return `KVR-${numbers.reduce((highest, number) => Math.max(highest, number), 0) + 1}`
}
