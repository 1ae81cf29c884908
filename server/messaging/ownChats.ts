import { permissionsOf, type StaffUser, staffWith, users } from '../core/staff'

type Assigned = { asignado_a: number | null }

/** Agents answer their own conversations and those that wait for somebody. Who only looks on hasn't read them for anybody. */
export const isOwnOrFree = ({ id }: Pick<StaffUser, 'id'>, { asignado_a }: Assigned) =>
  asignado_a === null || asignado_a === id

/** Somebody still has to look after it. */
export const isLive = ({ estado }: { estado: string }) => estado !== 'resuelta' && estado !== 'cerrada'

/** Whom a conversation's messages are for, among the company's people: its agents, and those who see all. */
export const audienceOf = (conversation: Assigned, permissions: string[], seesAll?: string) =>
  users
    .where(user => {
      const held = permissionsOf(user)
      if (!held.some(name => permissions.includes(name))) return false
      return isOwnOrFree(user, conversation) || (seesAll !== undefined && held.includes(seesAll))
    })
    .map(({ id }) => id)

/** Its agent left, or answers no conversations any more: nobody would hear of what its customer writes. */
export const isDeserted = ({ asignado_a }: Assigned, permission: string): boolean =>
  asignado_a !== null && !staffWith(permission).some(({ id }) => id === asignado_a)

/** Whom news about a conversation are for: who asked for them, or whoever answers it since it was handed on. */
export function heirOf(
  asker: number,
  conversation: Assigned,
  isOpenTo: (user: StaffUser, conversation: Assigned) => boolean,
): number {
  const user = users.find(asker)
  const isThere = user?.estado_usuario === 'Activo' && isOpenTo(user, conversation)
  return isThere ? asker : (conversation.asignado_a ?? asker)
}
