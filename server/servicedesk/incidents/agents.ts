import { fullName } from '@/lib/people'
import { staffWith } from '../../core/staff'
import { MAY } from '../permissions'

/** Who can take charge of an incident: those at desks, who see all of them. */
export const agents = () =>
  staffWith(MAY.seeIncidents)
    .map(agent => ({
      id: agent.id,
      nombre: agent.nombre,
      apellido: agent.apellido,
      name: fullName(agent),
      empresa_id: agent.id_empresa_pertenece,
    }))
    .sort((a, b) => a.name.localeCompare(b.name, 'es'))
