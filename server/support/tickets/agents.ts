import { permissionsOf, users } from '../../core/staff'
import { MAY } from '../permissions'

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
        kept.includes(user.id) ||
        (user.estado_usuario === 'Activo' && permissionsOf(user).includes(MAY.editTickets)),
    )
    .map(shown)
