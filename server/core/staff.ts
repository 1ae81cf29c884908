import { fullName } from '@/lib/people'
import { collection } from './records'

type Company = {
  id: number
  nombre_empresa: string
  id_pais?: number | null
  estado_empresa?: 'Activo' | 'Inactivo'
  /** Permissions that nobody there has, whatever the roles say: their modules are switched off. */
  withheld?: string[]
  created_at?: string
  updated_at?: string
}

export type Role = {
  id: number
  id_empresa_pertenece?: number
  name: string
  permissions: string[]
  /** Whoever holds it signs in with a second step. */
  require_2fa?: boolean
  /** Holds every permission that anybody in the company can have, except those of `withheld`. */
  all_permissions?: boolean
  withheld?: string[]
}

/** Someone who works for a company and signs in to the staff's screens. */
export type StaffUser = {
  id: number
  id_empresa_pertenece: number
  nombre: string
  apellido: string
  email: string
  email_verified_at: string | null
  telefono_corporativo?: string | null
  password: string
  /** Signing in also takes a code that goes to the user's mail. */
  two_factor?: boolean
  estado_usuario: 'Activo' | 'Inactivo' | 'Borrar'
  roles: string[]
  id_cargo?: number | null
  tieneCredencial?: boolean
  foto_perfil_url?: string | null
  google_linked?: boolean
}

/** Of accounts that people made themselves, until a company takes them in. */
export const NO_COMPANY = 0

export const companies = collection<Company>('empresas', { shared: true })
export const roles = collection<Role>('roles', { tenant: 'id_empresa_pertenece' })
export const users = collection<StaffUser>('users', { tenant: 'id_empresa_pertenece' })

/** Neither deactivated nor deleted. */
export function isActive(company: number): boolean {
  const known = companies.find(company)
  return known !== undefined && known.estado_empresa !== 'Inactivo'
}

let known: readonly string[] = []

/** Told once at the start: the permissions that areas, menus and routes name. */
export function knowPermissions(names: Iterable<string>) {
  known = [...new Set(names)].sort()
}

const inUse = new WeakMap<readonly Role[], readonly string[]>()

/** All that somebody in the company can hold: what the areas name, and what its roles have besides. */
export function companyPermissions(company: number): readonly string[] {
  const list = roles.of(company).all()
  const names = inUse.get(list) ?? [...new Set([...known, ...list.flatMap(({ permissions }) => permissions)])]
  inUse.set(list, names)
  return names
}

function rolesOf(user: StaffUser): Role[] {
  return roles.of(user.id_empresa_pertenece).where(role => user.roles.includes(role.name))
}

/** By the user's own choice, or because a role demands it. */
export const needsSecondStep = (user: StaffUser) =>
  user.two_factor === true || rolesOf(user).some(({ require_2fa }) => require_2fa)

export function permissionsOf(user: StaffUser): string[] {
  const withheld = new Set(companies.find(user.id_empresa_pertenece)?.withheld)
  const all = companyPermissions(user.id_empresa_pertenece)
  const ofRole = (role: Role) =>
    role.all_permissions ? all.filter(name => !role.withheld?.includes(name)) : role.permissions
  const held = new Set(rolesOf(user).flatMap(ofRole))
  return [...held].filter(name => !withheld.has(name))
}

/** The active people who hold a permission: for choices of who takes something on. */
export const staffWith = (permission: string) =>
  users.where(user => user.estado_usuario === 'Activo' && permissionsOf(user).includes(permission))

/** The people who can be sent to customers, by name: for choices and plans. */
export const technicians = () =>
  users
    .where(({ estado_usuario, roles }) => estado_usuario === 'Activo' && roles.includes('Técnico'))
    .map(({ id, nombre, apellido }) => ({ id, nombre, apellido, name: fullName({ nombre, apellido }) }))
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))

/** Who somebody is, as records show it; nothing for nobody, and for those whose account is gone. */
export function personOf(id: number | null | undefined) {
  const person = users.find(id)
  return person ? { nombre: person.nombre, apellido: person.apellido } : null
}

export function personName(id: number | null | undefined): string | null {
  const person = personOf(id)
  return person && fullName(person)
}
