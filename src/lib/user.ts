/*
 * Reads permissions, roles and company off a user; a missing user simply has none of them.
 */
import type { AuthUser } from '@/lib/page'

type MaybeUser = AuthUser | null | undefined

export function permissionNames(user: MaybeUser): string[] {
  // Takes a list and a keyed object alike: `{ 3: 'ver' }` gives `['ver']`.
  return Object.values(user?.permissions ?? [])
}

export function can(user: MaybeUser, permission: string): boolean {
  return permissionNames(user).includes(permission)
}

export function hasRole(user: MaybeUser, ...names: string[]): boolean {
  return names.some(name => user?.roles?.includes(name))
}

/** The company the user works for; tenant 1 owns the platform. */
export function tenantId(user: MaybeUser): number | null {
  return user?.id_empresa_pertenece ?? user?.empresa?.id ?? user?.empresa_id ?? null
}
