import { fullName } from '@/lib/people'
import type { Participant } from '@/projects/model/projects'

/** Somebody who can be given a task of the project. */
export type AssignableUser = { id: number; nombre: string; tipo: 'equipo' | 'invitado' }

/** Members first, then guests; whoever is both counts as a member. */
export function assignableUsers(
  members: readonly Participant[],
  guests: readonly Participant[],
): AssignableUser[] {
  const people = new Map<number, AssignableUser>()
  const add = (tipo: AssignableUser['tipo'], { usuario, user_id }: Participant) => {
    const id = usuario?.id ?? user_id
    if (!id || people.has(id)) return
    people.set(id, { id, nombre: usuario ? fullName(usuario) : `User #${id}`, tipo })
  }
  for (const member of members) add('equipo', member)
  for (const guest of guests) add('invitado', guest)
  return [...people.values()].sort((one, other) => one.nombre.localeCompare(other.nombre, 'es'))
}
