import { fullName } from '@/lib/people'
import type { Participant } from '@/projects/model/projects'

/** Somebody who has a task of the project, or can be given one. */
export type AssignableUser = {
  id: number
  nombre: string
  tipo: 'equipo' | 'invitado'
  /** The account is switched off, or the invitation over. */
  isGone?: true
}
type Guest = Participant & { ha_expirado?: boolean }

/** Members first, then guests; whoever is both counts as a member. */
export function assignableUsers(members: readonly Participant[], guests: readonly Guest[]): AssignableUser[] {
  const people = new Map<number, AssignableUser>()
  const add = (tipo: AssignableUser['tipo'], { usuario, user_id, ha_expirado = false }: Guest) => {
    const id = usuario?.id ?? user_id
    if (!id || people.has(id)) return
    const nombre = usuario ? fullName(usuario) : `User #${id}`
    const isGone = ha_expirado || usuario?.activo === false
    people.set(id, { id, nombre, tipo, ...(isGone && { isGone }) })
  }
  for (const member of members) add('equipo', member)
  for (const guest of guests) add('invitado', guest)
  return [...people.values()].sort((one, other) => one.nombre.localeCompare(other.nombre, 'es'))
}

/** Whoever is gone is given nothing new. Where they are chosen already they stay, until somebody takes them out. */
export const offered = (people: readonly AssignableUser[], chosen: readonly number[]) =>
  people.filter(({ id, isGone }) => !isGone || chosen.includes(id))
