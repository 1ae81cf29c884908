import { fullName } from '@/lib/people'
import { permissionsOf, users } from '../core/staff'
import type { Rule } from '../core/validation'

/** The active people who hold a permission, and whoever has some of the work already: lists and forms name them too. */
export function peopleFor(permission: string, holders: Iterable<number | null | undefined> = []) {
  const held = new Set(holders)
  return users
    .where(
      user =>
        held.has(user.id) || (user.estado_usuario === 'Activo' && permissionsOf(user).includes(permission)),
    )
    .map(person => ({ id: person.id, name: fullName(person) }))
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
}

/** An account that is switched off gets nothing new. What it has stays there until somebody moves it. */
export const atWork: Rule = {
  check: (id, { name, record }) =>
    users.find(Number(id))?.estado_usuario !== 'Activo' &&
    (record as Record<string, unknown> | undefined)?.[name] !== id &&
    'Su cuenta está desactivada: elige a otra persona.',
}
