/*
 * Keeps the company's rules for giving out conversations, one for each context, and serves the
 * page where they are configured. Whoever picks an agent asks ruleFor for the rule and, where
 * agents take turns, reports the choice through rememberTurn. A context without a stored rule
 * falls back on the usual one. The statistics count what each agent holds and show who has been
 * active lately.
 */
import { fullName } from '@/lib/people'
import {
  type AgentLoad,
  type AssignmentContext,
  type AssignmentStrategy,
  type AutoAssignConfig,
  usualRule,
} from '@/messaging/model/autoAssignment'
import { tenantModules } from '../../../accounts/modules/records'
import { collection } from '../../../core/records'
import { get, post } from '../../../core/routes'
import { openSessions } from '../../../core/sessions'
import { roles, type StaffUser } from '../../../core/staff'
import { flag, idOf, integer, min, oneOf, optional, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { inboxConversations } from '../records'
import { inboxAgents } from './agents'

/**
 * What is stored beyond the configuration, the id and the turn, stays on the server; shownRule
 * leaves both out.
 */
type StoredRule = AutoAssignConfig & {
  id: number
  /** Who got the last conversation: the next one in turn follows. */
  ultimo_agente_id?: number
}
const rules = collection<StoredRule>('inbox_asignacion')

const STRATEGIES: Record<AssignmentStrategy, string> = {
  manual: 'Manual',
  random: 'Aleatoria',
  round_robin: 'Por turnos',
  menos_carga: 'Menor carga',
}
const CONTEXTS: Record<AssignmentContext, string> = { general: 'General', crm: 'CRM', qpl: 'QPL' }

/**
 * A module without a record counts as on, since undefined is not false; only a stored activo of
 * false turns it off.
 */
export const moduleIsOn = (slug: string) => tenantModules.first({ modulo_slug: slug })?.activo !== false

export const ruleFor = (contexto: AssignmentContext): AutoAssignConfig & Partial<StoredRule> =>
  rules.first({ contexto }) ?? usualRule(contexto)

/**
 * A usual rule that was never stored has no id, so there is no record to keep the turn in and
 * nothing happens.
 */
export function rememberTurn({ id }: Partial<StoredRule>, agent: StaffUser) {
  if (id !== undefined) rules.update(id, { ultimo_agente_id: agent.id })
}

const shownRule = ({
  contexto,
  estrategia,
  rol_id,
  solo_online,
  max_chats_por_agente,
  activo,
  prioridad_qpl_creador,
}: StoredRule): AutoAssignConfig => ({
  contexto,
  estrategia,
  rol_id,
  solo_online,
  max_chats_por_agente,
  activo,
  prioridad_qpl_creador,
})

const QUARTER = 15 * 60_000
/** Whoever asked this server for something within the last quarter of an hour. */
export const onlineUsers = () =>
  new Set(
    openSessions()
      .filter(({ seen }) => Date.now() - seen < QUARTER)
      .map(({ user }) => user),
  )

const configures = { permission: MAY.configure }
const context = oneOf('general', 'crm', 'qpl')

export default [
  get('whatsapp.chat-oficial.asignacion-config.index', configures, () => ({
    configs: Object.fromEntries(rules.all().map(rule => [rule.contexto, shownRule(rule)])),
    roles: roles.all().map(({ id, name }) => ({ id, name })),
    estrategias: STRATEGIES,
    contextos: CONTEXTS,
  })),

  post('whatsapp.chat-oficial.asignacion-config.store', configures, () => {
    // The context is validated by itself first, because the stored rule it leads to is handed to
    // the second validation.
    const { contexto } = validate({ contexto: [required, context] })
    const known = rules.first({ contexto })
    const {
      rol_id = null,
      prioridad_qpl_creador,
      ...sent
    } = validate(
      {
        estrategia: [required, oneOf('manual', 'random', 'round_robin', 'menos_carga')],
        rol_id: [optional, idOf(roles)],
        solo_online: [required, flag],
        max_chats_por_agente: [required, integer, min(0)],
        activo: [required, flag],
        prioridad_qpl_creador: [optional, flag],
      },
      { record: known },
    )
    // An omitted role becomes null, which nextAgent takes as no limit by role, and an omitted
    // creator priority becomes true. The last agent is not among these fields, so saving the
    // configuration leaves the turn where it was.
    const rule = { ...sent, contexto, rol_id, prioridad_qpl_creador: prioridad_qpl_creador ?? true }
    return { success: true, config: shownRule(known ? rules.update(known.id, rule) : rules.create(rule)) }
  }),

  post('whatsapp.chat-oficial.asignacion-config.reset', configures, () => {
    const { contexto } = validate({ contexto: [required, context] })
    const known = rules.first({ contexto })
    // The turn goes with the record, and ruleFor answers with the usual rule from then on.
    // Resetting a context that has no record succeeds too.
    if (known) rules.remove(known.id)
    return { success: true }
  }),

  get('whatsapp.chat-oficial.asignacion-config.estadisticas', configures, () => {
    // Taken once, so that all agents are measured against the same moment.
    const online = onlineUsers()
    const estadisticas = inboxAgents().map((agent): AgentLoad => {
      const { id } = agent
      const held = inboxConversations.where({ asignado_a: id })
      // Every state other than "cerrada" counts as open, resolved ones included: 7 held with 2
      // closed gives 5 open.
      const cerradas = held.filter(({ estado }) => estado === 'cerrada').length
      return {
        usuario_id: id,
        nombre: fullName(agent),
        esta_online: online.has(id),
        abiertas: held.length - cerradas,
        cerradas,
        total: held.length,
      }
    })
    return { estadisticas }
  }),
]
