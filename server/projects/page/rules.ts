/*
 * Keeps the automation rules of a project; nothing here carries them out. Creating a rule or
 * editing it in full goes through checked(), which validates the common fields and then lets the
 * chosen trigger and action each build their own config. Keys that a kind doesn't use are dropped
 * this way, and members or milestones from outside the project are refused. Switching a rule on or
 * off takes a shorter path that touches only activo.
 */
import {
  AUTOMATION_ACTIONS,
  AUTOMATION_PRIORITIES,
  AUTOMATION_TASK_STATES,
  AUTOMATION_TRIGGERS,
  NOTIFICATION_RECIPIENTS,
  type ProjectAutomationRule,
  type StoredRule,
} from '@/projects/model/automation'
import type { ProjectRecord } from '@/projects/model/projects'
import type { Fields } from '../../core/fields'
import { invalid } from '../../core/refusals'
import { back } from '../../core/replies'
import { del, post, put } from '../../core/routes'
import { flag, max, oneOf, optional, record, required, validate } from '../../core/validation'
import { announce, asked, partOf } from '../access'
import { automations, milestones } from '../records'

const PATH = '/proyectos/{proyecto}/automatizaciones'
const ONE = `${PATH}/{automatizacion}`

export const automationsShare = ({ id }: { id: number }) => automations.where({ proyecto_id: id })

const keys = (terms: { value: string }[]) => terms.map(({ value }) => value)
/**
 * The two configs are only required to be records here. What belongs inside them depends on the
 * chosen kinds, so checked() looks into them afterwards.
 */
const RULES = {
  nombre: [required, max(150)],
  descripcion: [optional, max(500)],
  trigger_tipo: [required, oneOf(...keys(AUTOMATION_TRIGGERS))],
  trigger_config: [optional, record],
  accion_tipo: [required, oneOf(...keys(AUTOMATION_ACTIONS))],
  accion_config: [optional, record],
  activo: [flag],
} as const
const labels = { descripcion: 'descripción', trigger_tipo: 'disparador', accion_tipo: 'acción' }

/**
 * Gives back the known term itself, or null for anything else, a missing value included. Whether
 * null is acceptable is up to the caller.
 */
const wordOf = (terms: { value: string }[], sent: unknown) => keys(terms).find(key => key === sent) ?? null

/** Only what the chosen kinds ask for, and only what exists in this project. */
function checked(project: ProjectRecord, rule?: StoredRule): ProjectAutomationRule {
  const sent = validate(RULES, { labels, record: rule })
  const trigger: Fields = sent.trigger_config ?? {}
  const action: Fields = sent.accion_config ?? {}
  // Left empty, the days become null and pass the range check below. Text such as '5' becomes a
  // number.
  const days = trigger.dias_antes ? Number(trigger.dias_antes) : null
  // A missing user id turns into NaN, which equals no member's id, so the result is null. That is
  // no error yet: only the actions that need a member complain.
  const member =
    project.miembros.find(({ user_id }) => user_id === Number(action.usuario_id))?.user_id ?? null
  // This looks among the milestones of all projects; mover_a_hito compares the project before it
  // uses the result.
  const milestone = milestones.find(action.hito_id as number)
  // Turns a null into a refusal reported under accion_config. Only null counts as missing.
  const need = <Value>(value: Value | null, text: string): Value => {
    if (value === null) throw invalid({ accion_config: text })
    return value
  }
  // These are functions so that only the chosen kind's checks run; the fields of another kind
  // can't cause a refusal.
  const triggers: Record<string, () => ProjectAutomationRule['trigger_config']> = {
    // Either state may be null, and an unknown word becomes null without an error.
    tarea_estado_cambio: () => ({
      estado_origen: wordOf(AUTOMATION_TASK_STATES, trigger.estado_origen),
      estado_destino: wordOf(AUTOMATION_TASK_STATES, trigger.estado_destino),
    }),
    fecha_vencimiento_cercana: () => {
      // Whole days from 1 to 30, both included: 2.5 and 31 are refused.
      if (days !== null && !(Number.isInteger(days) && days >= 1 && days <= 30))
        throw invalid({ trigger_config: 'Los días antes van de 1 a 30.' })
      return { dias_antes: days }
    },
  }
  const actions: Record<string, () => ProjectAutomationRule['accion_config']> = {
    cambiar_estado_tarea: () => ({
      estado: need(wordOf(AUTOMATION_TASK_STATES, action.estado), 'Elige el nuevo estado.'),
    }),
    cambiar_prioridad: () => ({
      prioridad: need(wordOf(AUTOMATION_PRIORITIES, action.prioridad), 'Elige la nueva prioridad.'),
    }),
    asignar_usuario: () => ({ usuario_id: need(member, 'Elige a un miembro del proyecto.') }),
    // A milestone of another project is treated like none at all and gets the same message.
    mover_a_hito: () => ({
      hito_id: need(
        milestone?.proyecto_id === project.id ? milestone.id : null,
        'Elige un hito del proyecto.',
      ),
    }),
    // The text may be empty and may have exactly 500 characters. The user id is kept only for
    // 'especifico'; with other recipients a leftover id is dropped.
    enviar_notificacion: () => {
      const destinatario = need(wordOf(NOTIFICATION_RECIPIENTS, action.destinatario), 'Elige a quién avisar.')
      const mensaje = String(action.mensaje ?? '')
      if (mensaje.length > 500)
        throw invalid({ accion_config: 'El mensaje puede tener hasta 500 caracteres.' })
      return {
        destinatario,
        mensaje,
        ...(destinatario === 'especifico' && {
          usuario_id: need(member, 'Elige a un miembro del proyecto.'),
        }),
      }
    },
  }
  // A kind without a builder, such as 'tarea_completada', gets an empty config whatever was sent.
  // A new rule is in force unless the form says otherwise.
  return {
    nombre: sent.nombre,
    descripcion: sent.descripcion ?? '',
    trigger_tipo: sent.trigger_tipo,
    trigger_config: triggers[sent.trigger_tipo]?.() ?? {},
    accion_tipo: sent.accion_tipo,
    accion_config: actions[sent.accion_tipo]?.() ?? {},
    activo: sent.activo ?? true,
  }
}

export default [
  post('proyectos.automatizaciones.store', { path: PATH }, visit => {
    const { project } = asked(visit, { tab: 'automatizaciones', level: 'manage' })
    automations.create({ ...checked(project), proyecto_id: project.id })
    announce(project.id)
    return back().with({ success: 'Regla creada exitosamente' })
  }),

  /** The whole rule, or only whether it is in force. */
  put('proyectos.automatizaciones.update', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'automatizaciones', level: 'manage' })
    const rule = partOf(automations, project, visit.params.automatizacion)
    // A request without a name is taken for the switch, so a full edit must always send nombre.
    const isSwitch = visit.input.nombre === undefined
    // The switch writes activo alone, and the rest of the rule stays as stored. The full path
    // needs the stored rule as its validation record.
    automations.update(rule.id, isSwitch ? validate({ activo: [required, flag] }) : checked(project, rule))
    announce(project.id)
    return back().with({ success: isSwitch ? undefined : 'Regla actualizada exitosamente' })
  }),

  del('proyectos.automatizaciones.destroy', { path: ONE }, visit => {
    const { project } = asked(visit, { tab: 'automatizaciones', level: 'manage' })
    automations.remove(partOf(automations, project, visit.params.automatizacion).id)
    announce(project.id)
    return back().with({ success: 'Regla eliminada exitosamente' })
  }),
]
