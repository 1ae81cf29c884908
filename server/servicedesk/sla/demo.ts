/*
 * Seeds eight SLA rules, then starts clocks for the open incidents in a small range of ids and
 * marks some of them as answered. The rules have to exist first, because measure makes no clock
 * where it finds no active rule.
 */
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { grant } from '../../core/demo'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { answered, measure } from './clocks'
import { slaRules } from './records'

const RULES: [category: string, priority: string, response: number, solution: number][] = [
  ['OPN', 'critica', 30, 480],
  ['OPN', 'alta', 60, 1440],
  ['OPN', 'media', 120, 2880],
  ['LIMPIEZA', 'media', 240, 4320],
  ['LIMPIEZA', 'baja', 480, 0],
  ['CAMBIO DE EQUIPO', 'alta', 45, 1575],
  ['OTROS', 'alta', 60, 1440],
  ['OTROS', 'media', 120, 2880],
]

const HOUR = 3_600_000
/** The newest ones of the agents' list. */
const FIRST = 1000
const MEASURED = 24

/** The rules, and how the desk does against them. */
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
  const open = incidents
    .all()
    .filter(({ id, estado }) => id >= FIRST && id < FIRST + MEASURED && !countsAsClosed(estado))
  for (const [index, incident] of open.entries()) {
    measure(incident)
    // Indexes 0, 5, 10 and so on stay unanswered. Index 3 is answered 1.2 hours after it came in,
    // and index 4 at the very moment, which elapsed raises to 1 ms.
    if (index % 5) answered(incident.id, Date.parse(incident.created_at) + (index % 4) * 0.4 * HOUR)
  }
}
