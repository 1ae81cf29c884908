import { fullName } from '@/lib/people'
import { staffWith } from '../../core/staff'

/** Who can take charge of an incident: those at desks, who see all of them. */
export const agents = () =>
  staffWith('ver incidentes')
    .map(agent => ({
      id: agent.id,
      nombre: agent.nombre,
      apellido: agent.apellido,
      name: fullName(agent),
      empresa_id: agent.id_empresa_pertenece,
    }))
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
