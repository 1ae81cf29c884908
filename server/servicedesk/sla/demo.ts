import { grant } from '../../core/demo'
import { MAY } from '../permissions'
import { slaRules } from './sla'

const RULES: [category: string, priority: string, response: number, solution: number][] = [
  ['OPN', 'critica', 30, 480],
  ['OPN', 'alta', 60, 1440],
  ['OPN', 'media', 120, 2880],
  ['LIMPIEZA', 'media', 240, 4320],
  ['LIMPIEZA', 'baja', 480, 0],
  ['CAMBIO DE EQUIPO', 'alta', 45, 1575],
]

export default function demo() {
  grant('Coordinador', [MAY.keepSla])
  for (const [index, [categoria, prioridad, minutos_respuesta, minutos_resolucion]] of RULES.entries()) {
    slaRules.create({
      id: index + 1,
      categoria,
      prioridad,
      minutos_respuesta,
      minutos_resolucion,
      estados_pausa: index % 2 ? ['pendiente_cliente'] : ['pendiente_cliente', 'enviado_a_qpl'],
      activo: index !== 4,
    })
  }
}
