import { permissionsOf, users } from '../../core/staff'

export const SEE = 'ver soporte tickets'
export const EDIT = 'editar soporte tickets'

const shown = ({ id, nombre, apellido }: { id: number; nombre: string; apellido: string }) => ({
  id,
  nombre,
  apellido,
})

/** Who may work tickets. `kept`: who has one already stays in the choice, or the page would name somebody else. */
export const assignableAgents = (...kept: (number | null)[]) =>
  users
    .where(
      user =>
        kept.includes(user.id) || (user.estado_usuario === 'Activo' && permissionsOf(user).includes(EDIT)),
    )
    .map(shown)
