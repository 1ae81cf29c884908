/*
 * Holds the words of automation rules and puts a rule into Spanish sentences. Each list pairs a
 * stored value with its label, and `labelIn` looks values up in them. `describeTrigger` and
 * `describeAction` let the type decide which keys of the config count, while `hindranceOf` checks
 * what an action names against the people and milestones handed in. Nothing here runs a rule or
 * changes one.
 */
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import type { Participant } from '@/projects/model/projects'

/**
 * Which keys are present depends on the trigger or action type next to it. The compiler does not
 * check that, so readers have to expect undefined under any key.
 */
type Config = Record<string, string | number | null | undefined>

export type ProjectAutomationRule = {
  nombre: string
  descripcion: string
  trigger_tipo: string
  trigger_config: Config
  accion_tipo: string
  accion_config: Config
  activo: boolean
}
export type StoredRule = ProjectAutomationRule & { id: number; proyecto_id: number }

/**
 * One shared object, its two configs included. A shallow copy still points to the same configs, so
 * replace them instead of writing into them.
 */
export const EMPTY_AUTOMATION_RULE: ProjectAutomationRule = {
  nombre: '',
  descripcion: '',
  trigger_tipo: '',
  trigger_config: {},
  accion_tipo: '',
  accion_config: {},
  activo: true,
}

/**
 * The default description gives all the lists the same element type, which is why `labelIn` can
 * take any of them.
 */
const term = (value: string, label: string, description = '') => ({ value, label, description })

export const AUTOMATION_TRIGGERS = [
  term('tarea_creada', 'Tarea creada', 'Se crea una nueva tarea'),
  term('tarea_estado_cambio', 'Cambio de estado', 'Una tarea cambia de estado'),
  term('tarea_completada', 'Tarea completada', 'Una tarea se marca como completada'),
  term('todas_subtareas_completadas', 'Subtareas completadas', 'Todas las subtareas se completan'),
  term('fecha_vencimiento_cercana', 'Vencimiento cercano', 'Se acerca la fecha de vencimiento'),
  term('tarea_asignada', 'Tarea asignada', 'Se asigna un usuario a una tarea'),
]

export const AUTOMATION_ACTIONS = [
  term('cambiar_estado_tarea', 'Cambiar estado', 'Cambiar el estado de la tarea'),
  term('asignar_usuario', 'Asignar usuario', 'Asignar un miembro del equipo'),
  term('enviar_notificacion', 'Enviar notificación', 'Notificar a un usuario'),
  term('cambiar_prioridad', 'Cambiar prioridad', 'Cambiar la prioridad de la tarea'),
  term('mover_a_hito', 'Mover a hito', 'Asociar tarea a un hito'),
  term('completar_tarea_padre', 'Completar padre', 'Marcar tarea padre como completada'),
]

/** The rules know one state and one priority more than the tasks themselves. */
export const AUTOMATION_TASK_STATES = [
  term('pendiente', 'Pendiente'),
  term('en_progreso', 'En Progreso'),
  term('en_revision', 'En Revisión'),
  term('completada', 'Completada'),
  term('cancelada', 'Cancelada'),
]
export const AUTOMATION_PRIORITIES = [
  term('baja', 'Baja'),
  term('media', 'Media'),
  term('alta', 'Alta'),
  term('urgente', 'Urgente'),
]
export const NOTIFICATION_RECIPIENTS = [
  term('asignado', 'Usuario asignado'),
  term('creador', 'Creador de la tarea'),
  term('especifico', 'Usuario específico'),
]

type Terms = typeof AUTOMATION_TRIGGERS
/**
 * A value that the list does not know is shown as it is stored, and null or undefined becomes an
 * empty text.
 */
export const labelIn = (terms: Terms, value: Config[string]): string =>
  terms.find(one => one.value === value)?.label ?? String(value ?? '')

/** "Se crea una nueva tarea", "3 días antes del vencimiento" */
export function describeTrigger({
  trigger_tipo,
  trigger_config,
}: Pick<ProjectAutomationRule, 'trigger_tipo'> & { trigger_config?: Config | null }): string {
  // Null or missing configs become an empty object, so each trigger falls back to its general
  // wording.
  const { estado_origen: from, estado_destino: to, dias_antes: days } = trigger_config ?? {}
  if (trigger_tipo === 'tarea_estado_cambio') {
    // Both ends are needed: with only one of them set, the sentence stays general.
    if (!from || !to) return 'Cualquier cambio de estado'
    // From 'pendiente' to 'completada' reads: De "Pendiente" a "Completada".
    return `De "${labelIn(AUTOMATION_TASK_STATES, from)}" a "${labelIn(AUTOMATION_TASK_STATES, to)}"`
  }
  // The days may be stored as text, hence Number. A numeric 0 counts as not set and gives the
  // general wording.
  if (trigger_tipo === 'fecha_vencimiento_cercana')
    return days ? `${counted(Number(days), 'día')} antes del vencimiento` : 'Vencimiento cercano'
  // The other triggers read nothing from their config; an unknown type gives an empty text.
  return AUTOMATION_TRIGGERS.find(({ value }) => value === trigger_tipo)?.description ?? ''
}

/** "→ En Progreso", "A: Usuario asignado"; nothing where what it names is gone. */
export function describeAction(
  {
    accion_tipo,
    accion_config,
  }: Pick<ProjectAutomationRule, 'accion_tipo'> & { accion_config?: Config | null },
  members: readonly Participant[],
  milestones: readonly { id: number; nombre: string }[],
): string {
  const { estado, prioridad, usuario_id, destinatario, hito_id } = accion_config ?? {}
  switch (accion_tipo) {
    case 'cambiar_estado_tarea':
      return estado ? `→ ${labelIn(AUTOMATION_TASK_STATES, estado)}` : ''
    case 'cambiar_prioridad':
      return prioridad ? `→ ${labelIn(AUTOMATION_PRIORITIES, prioridad)}` : ''
    case 'asignar_usuario': {
      // Compared strictly, so the id in the config has to be a number like the member's own to be
      // found.
      const member = members.find(({ user_id }) => user_id === usuario_id)
      return member ? `→ ${fullName(member.usuario)}` : ''
    }
    case 'enviar_notificacion':
      return destinatario ? `A: ${labelIn(NOTIFICATION_RECIPIENTS, destinatario)}` : ''
    case 'mover_a_hito': {
      const milestone = milestones.find(({ id }) => id === hito_id)
      return milestone ? `→ ${milestone.nombre}` : ''
    }
    // 'completar_tarea_padre' ends up here, since it has no target to name.
    default:
      return ''
  }
}

/** Why a rule that is switched on does nothing: whom or what it names has left the project since. */
export function hindranceOf(
  { accion_tipo, accion_config }: Pick<ProjectAutomationRule, 'accion_tipo' | 'accion_config'>,
  people: readonly Participant[],
  milestones: readonly { id: number }[],
): string | undefined {
  // Whether the rule is switched on is not looked at here; its type does not even let `activo` in.
  const { usuario_id, hito_id } = accion_config
  // A switched-off account counts as having left. Only an explicit false does so: a person whose
  // account data is missing still counts as present.
  const isThere = people.some(({ user_id, usuario }) => user_id === usuario_id && usuario?.activo !== false)
  if (accion_tipo === 'asignar_usuario' && !isThere)
    return 'No asigna a nadie: la persona ya no está en el proyecto. Elige a otra.'
  // Every other action falls through to undefined, which means that no hindrance was found.
  if (accion_tipo === 'mover_a_hito' && !milestones.some(({ id }) => id === hito_id))
    return 'No mueve nada: el hito ya no existe. Elige otro.'
}
