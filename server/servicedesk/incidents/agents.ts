import { permissionsOf, users } from '../../core/staff'

/** Who can take charge of an incident: those at desks, who see all of them. */
export const agents = () =>
  users
    .where(user => user.estado_usuario === 'Activo' && permissionsOf(user).includes('ver incidentes'))
    .map(({ id, nombre, apellido, id_empresa_pertenece }) => ({
      id,
      nombre,
      apellido,
      name: `${nombre} ${apellido}`,
      empresa_id: id_empresa_pertenece,
    }))
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
