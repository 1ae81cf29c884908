import { brandingFor } from '../../accounts/branding/branding'
import { shownMoment } from '../../core/days'
import { type PortalPerson, portal } from '../../core/portal'
import { collection } from '../../core/records'
import { fieldTickets, servicePoints } from '../records'

/** Somebody of a service point who follows its tickets and visits, and writes with the company. */
export type FieldPortalPerson = PortalPerson & {
  id_empresa_pertenece: number
  punto_servicio_id: number | null
  rol_id: number | null
  chat_habilitado: boolean
  notificaciones_email: boolean
}

export const fieldPortalPeople = collection<FieldPortalPerson>('fs_usuarios_portal', {
  tenant: 'id_empresa_pertenece',
  defaults: {
    punto_servicio_id: null,
    rol_id: null,
    chat_habilitado: true,
    notificaciones_email: true,
    activo: true,
  },
})

/** Whom their conversations still name, though they are gone. */
export const formerPortalPeople = collection<{ id: number; nombre: string; apellido: string }>(
  'fs_usuarios_portal_eliminados',
)
fieldPortalPeople.whenSaved(({ action, record: { id, nombre, apellido } }) => {
  if (action === 'removed') formerPortalPeople.replace({ id, nombre, apellido })
})

/** What was done there for the site's former client is nothing for the people of this one. */
export function ticketsOf({ punto_servicio_id, id_empresa_pertenece }: FieldPortalPerson) {
  if (!punto_servicio_id) return []
  const client = servicePoints.of(id_empresa_pertenece).find(punto_servicio_id)?.cliente_id
  return fieldTickets
    .of(id_empresa_pertenece)
    .where({ punto_servicio_id })
    .filter(({ cliente_id }) => !cliente_id || !client || cliente_id === client)
}

type PortalRole = {
  id: number
  nombre: string
  color?: string | null
  es_gerente: boolean
  items_permitidos: string[]
}
export const fieldPortalRoles = collection<PortalRole>('fs_portal_roles', {
  defaults: { es_gerente: false },
})

const SECTIONS = ['dashboard', 'tickets', 'proyectos', 'actividades', 'local', 'chat']

const USUAL_ROLES: Omit<PortalRole, 'id'>[] = [
  { nombre: 'Gerente', color: '#2563EB', es_gerente: true, items_permitidos: SECTIONS },
  {
    nombre: 'Encargado',
    color: '#10B981',
    es_gerente: false,
    items_permitidos: ['tickets', 'actividades', 'local', 'chat'],
  },
]

/** Nobody enters the portal without a role, and no screen makes any: a new company begins with the usual ones. */
export function portalRoles(): readonly PortalRole[] {
  if (fieldPortalRoles.count() === 0) for (const role of USUAL_ROLES) fieldPortalRoles.create(role)
  return fieldPortalRoles.all()
}

const roleOf = ({ id_empresa_pertenece, rol_id }: FieldPortalPerson) =>
  fieldPortalRoles.of(id_empresa_pertenece).find(rol_id)

/** The chat stays a section where it's switched off for the person: its page says so. */
export const sectionsOf = (person: FieldPortalPerson) => roleOf(person)?.items_permitidos ?? SECTIONS

function shownPerson(person: FieldPortalPerson) {
  const point = servicePoints.of(person.id_empresa_pertenece).find(person.punto_servicio_id)
  return {
    id: person.id,
    id_empresa: person.id_empresa_pertenece,
    nombre: person.nombre,
    apellido: person.apellido,
    email: person.email,
    telefono: person.telefono,
    cargo: person.cargo,
    rol: roleOf(person)?.nombre ?? null,
    punto_servicio: point?.nombre ?? null,
    ultimo_login_at: person.acceso_anterior_at ? shownMoment(person.acceso_anterior_at) : null,
    items_permitidos: sectionsOf(person),
  }
}

export const fieldPortal = portal<FieldPortalPerson>({
  name: 'fieldservice.portal',
  path: '/portal-fieldservice',
  people: fieldPortalPeople,
  tenantOf: ({ id_empresa_pertenece }) => id_empresa_pertenece,
  sectionsOf,
  screens: 'fieldservice/portal/account/',
  shared: person => ({ usuario: () => shownPerson(person), branding: () => brandingFor(person) }),
})

const FIRST_PAGES: Record<string, string> = {
  tickets: 'fieldservice.portal.tickets',
  proyectos: 'fieldservice.portal.proyectos',
  actividades: 'fieldservice.portal.actividades',
  local: 'fieldservice.portal.local',
  chat: 'fieldservice.portal.chat',
}

/** Where somebody lands who may not see the home: his first section, else his profile. */
export function firstPage(person: FieldPortalPerson): string {
  const section = sectionsOf(person).find(key => FIRST_PAGES[key])
  return (section && FIRST_PAGES[section]) ?? 'fieldservice.portal.perfil'
}
export const seesHome = (person: FieldPortalPerson) => sectionsOf(person).includes('dashboard')

/** A page of one section: who may not open the section finds no page. */
export const inSection = (section: string, path: string) => ({
  path: fieldPortal.inPortal(path),
  guard: fieldPortal.guard,
  permission: section,
})

export default [fieldPortal.accountRoutes]
