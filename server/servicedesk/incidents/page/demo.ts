import type { IncidentCall } from '@/servicedesk/model/calls'
import { inDays } from '../../../core/clock'
import { dayIn } from '../../../core/days'
import { grant } from '../../../core/demo'
import { MAY } from '../../permissions'
import { calls } from './calls'

export default function demo() {
  grant('Agente', [MAY.editIncidents])
  grant('Coordinador', [MAY.editIncidents, 'editar inventario qpl'])
  const call = (qpl_incidente_id: number, days: number, more: Partial<IncidentCall>) =>
    calls.create({
      qpl_incidente_id,
      usuario: { nombre: 'Felipe Contreras Vidal' },
      resultado_llamada: 'no_contesta',
      created_at: inDays(-days),
      ...more,
    })
  for (const incident of [1000, 1012, 1015]) {
    call(incident, 2, { proximo_contacto: `${dayIn(-1)}T10:30` })
    call(incident, 1, {
      resultado_llamada: 'contestada',
      duracion: 4,
      descripcion: 'Pide coordinar con la jefa de local.',
    })
  }
}
