import { randomBytes } from 'node:crypto'
import { fullName } from '@/lib/people'
import type { SupportPortalCurrentUser } from '@/shell/portal/SoporteClienteLayout'
import { SECTIONS, type SectionKey, type SupportPortalRole } from '@/support/model/portal'
import { brandingFor } from '../../accounts/branding/branding'
import { type PortalPerson, portal } from '../../core/portal'
import { collection } from '../../core/records'
import { companies } from '../../crm/records'

/** A customer's employee with an account of the support portal. */
export type PortalCustomer = PortalPerson & {
  id_empresa_pertenece: number
  /** The customer's company, as sales knows it. */
  crm_empresa_id: number | null
  soporte_portal_rol_id: number | null
  /** Who this is among the company's contacts. */
  id_contacto_crm?: number | null
}

export const newPassword = () => `Velora-${randomBytes(6).toString('base64url')}`

export const customers = collection<PortalCustomer>('soporte_usuarios_portal', {
  tenant: 'id_empresa_pertenece',
  defaults: { activo: true, soporte_portal_rol_id: null, crm_empresa_id: null },
})

type StoredRole = Omit<SupportPortalRole, 'usuarios_count'>
export const portalRoles = collection<StoredRole>('soporte_portal_roles', {
  defaults: { es_sistema: false, es_default: false, items_permitidos: [] },
})

/** Which sections a customer's own administrator left to a role, over the general list that staff keep. */
type OwnSections = { id: number; crm_empresa_id: number; rol_id: number; items_permitidos: string[] }
export const ownSections = collection<OwnSections>('soporte_portal_roles_empresa')

export const roleOf = ({ id_empresa_pertenece, soporte_portal_rol_id }: PortalCustomer) => {
  const roles = portalRoles.of(id_empresa_pertenece)
  return roles.find(soporte_portal_rol_id) ?? roles.first({ es_default: true })
}

const EVERYDAY = SECTIONS.map(({ key }) => key).filter(key => !key.startsWith('admin-'))

/**
 * Always a list: the client takes a missing one for everything. Before a company has made roles, its first customers find
 * what others do every day.
 */
export function sectionsOf(customer: PortalCustomer): string[] {
  const role = roleOf(customer)
  return role ? sectionsOfRole(role, customer) : EVERYDAY
}

/** What a role opens for the people of a customer's company. Who administers there is always the staff's decision. */
export function sectionsOfRole(
  { id: rol_id, items_permitidos: general }: StoredRole,
  { crm_empresa_id, id_empresa_pertenece }: PortalCustomer,
): string[] {
  const own = crm_empresa_id && ownSections.of(id_empresa_pertenece).first({ crm_empresa_id, rol_id })
  if (!own) return general
  return SECTIONS.map(({ key }) => key).filter(key =>
    (key.startsWith('admin-') ? general : own.items_permitidos).includes(key),
  )
}

function shownCustomer(customer: PortalCustomer): SupportPortalCurrentUser {
  const company = companies.of(customer.id_empresa_pertenece).find(customer.crm_empresa_id)
  return {
    id: customer.id,
    id_empresa: customer.id_empresa_pertenece,
    nombre: customer.nombre,
    apellido: customer.apellido,
    nombre_completo: fullName(customer),
    email: customer.email,
    telefono: customer.telefono,
    cargo: customer.cargo,
    empresa: company?.nombre_empresa ?? null,
    empresa_nombre: company?.nombre_empresa ?? null,
    empresa_logo: company?.logo ?? null,
    rol_portal: roleOf(customer)?.nombre ?? null,
    items_permitidos: sectionsOf(customer),
  }
}

export const supportPortal = portal<PortalCustomer>({
  name: 'soporte.cliente',
  path: '/portal-soporte',
  people: customers,
  tenantOf: ({ id_empresa_pertenece }) => id_empresa_pertenece,
  sectionsOf,
  screens: 'support/portal/account/',
  shared: customer => ({ usuario: () => shownCustomer(customer), branding: () => brandingFor(customer) }),
})

/** For the routes of a section: `get('soporte.cliente.facturas.index', section('mis-facturas', 'facturas'), …)` */
export const section = (permission: SectionKey, path: string) => ({
  guard: supportPortal.guard,
  path: supportPortal.inPortal(path),
  permission,
})

export default supportPortal.accountRoutes
