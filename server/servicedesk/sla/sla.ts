/*
 * Serves the page that shows the SLA rules and the late incidents, and the routes that change
 * those rules. Creating and updating both go through readRule, which allows one rule for a pair of
 * category and priority. Clocks hold copies of the limits, so a changed or removed rule reaches a
 * running incident only when measure runs for it again, after a new priority or category.
 */
import { priorities, priorityWeight } from '@/lib/priorities'
import { estadosIncidente } from '@/servicedesk/model/QPLEstados'
import type { SlaRule } from '@/servicedesk/model/sla'
import { invalid } from '../../core/refusals'
import { backToList, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { fold } from '../../core/text'
import { flag, integer, list, max, min, oneOf, required, validate } from '../../core/validation'
import { categoryOf, incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { lateIncidents } from './clocks'
import { slaRules } from './records'

const permission = MAY.keepSla
/**
 * In minutes: 999 hours and 59 minutes, which makes 59999.
 */
const MOST = 999 * 60 + 59

/** While one of these lasts, somebody else has to act. */
const PAUSING = [
  'pendiente_cliente',
  'enviado_a_qpl',
  'escalado_qpl',
  'asignado_proveedor',
  'coordinado',
] as const

const pausingStates = () => Object.fromEntries(PAUSING.map(state => [state, estadosIncidente[state].label]))

/**
 * A category that so far stands in a rule alone is offered as well, not just those of incidents.
 */
function categories(): string[] {
  return [...new Set([...incidents.all(), ...slaRules.all()].map(categoryOf))].sort()
}

function readRule(rule?: SlaRule) {
  const sent = validate(
    {
      categoria: [required, max(100)],
      prioridad: [required, oneOf(...priorities.values)],
      minutos_respuesta: [required, integer, min(1), max(MOST)],
      minutos_resolucion: [required, integer, min(0), max(MOST)],
      estados_pausa: [list],
      'estados_pausa.*': [oneOf(...PAUSING)],
      activo: [flag],
    },
    {
      record: rule,
      labels: {
        categoria: 'categoría',
        minutos_respuesta: 'tiempo de respuesta',
        minutos_resolucion: 'tiempo de resolución',
      },
    },
  )
  // Zero means that the resolution has no limit, and slaOf then gives none, so it may stand beside
  // any answering time. Equal times pass: 60 with 60 is accepted, 59 with 60 is refused.
  if (sent.minutos_resolucion && sent.minutos_resolucion < sent.minutos_respuesta) {
    throw invalid({ minutos_resolucion: 'La resolución no puede vencer antes que la respuesta.' })
  }
  // Inactive rules count as twins, too. ruleFor takes the first match with the same folded
  // comparison, so a second rule for the pair would leave the choice to the order of the records.
  // The rule being edited is passed over by its id.
  const twin = slaRules.first(
    ({ id, categoria, prioridad }) =>
      id !== rule?.id && prioridad === sent.prioridad && fold(categoria) === fold(sent.categoria),
  )
  if (twin) {
    const priority = priorities.label(sent.prioridad).toLowerCase()
    throw invalid({ categoria: `${twin.categoria} ya tiene una regla de prioridad ${priority}.` })
  }
  return { ...sent, estados_pausa: (sent.estados_pausa ?? []) as string[], activo: sent.activo ?? true }
}

export default [
  get('qpl.sla.index', { permission }, () =>
    page('servicedesk/sla/SlaIndex', {
      reglas: slaRules
        .all()
        .toSorted(
          (a, b) =>
            a.categoria.localeCompare(b.categoria, 'es') ||
            priorityWeight(b.prioridad) - priorityWeight(a.prioridad),
        ),
      categorias: categories(),
      prioridades: priorities.values,
      estadosPausa: pausingStates(),
      vencidos: lateIncidents(),
    }),
  ),
  post('qpl.sla.store', { permission }, () => {
    slaRules.create(readRule())
    return backToList('qpl.sla.index').with({ success: 'Configuración SLA creada' })
  }),
  put('qpl.sla.update', { permission }, ({ params }) => {
    const rule = slaRules.findOrFail(params.sla)
    slaRules.update(rule.id, readRule(rule))
    return backToList('qpl.sla.index').with({ success: 'Configuración SLA actualizada' })
  }),
  del('qpl.sla.destroy', { permission }, ({ params }) => {
    slaRules.remove(slaRules.findOrFail(params.sla).id)
    return backToList('qpl.sla.index').with({ success: 'Configuración SLA eliminada' })
  }),
]
