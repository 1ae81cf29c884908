export type RoleRow = {
  id: number
  name: string
  require_2fa: boolean
  permissions_count: number
  users_count: number
}

/** Every permission that can be granted, by module and category, in the order to show them. */
export type PermissionModule = {
  modulo: string
  categorias: { nombre: string; permisos: { name: string }[] }[]
}

/** Looks after the platform. What it opens no permission does, so only its holders give it. */
export const SUPER_ADMIN = 'Velora SuperAdmin'

/** The system itself asks for these roles by their names: who is sent to customers, for one. */
export const isProtectedRole = (name: string) =>
  ['Super Admin', 'Admin', SUPER_ADMIN, 'Técnico'].includes(name)
