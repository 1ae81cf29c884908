/*
 * Carries out the automation rules of projects, set off either by a write to a task or by a daily
 * run for due dates. After a write, triggersOf works out what happened, the matching active rules
 * are fetched, and act applies each; a task changed that way joins the queue as a new change. The
 * daily run calls act directly and remembers each task and date in dueNotices, so that a rule
 * handles the pair once.
 */
import type { StoredRule } from '@/projects/model/automation'
import { assigneesOf, type ProjectTask } from '@/projects/model/tasks'
import { dayIn, today } from '../../core/days'
import { daily } from '../../core/due'
import type { Saved } from '../../core/records'
import { users } from '../../core/staff'
import { notify } from '../../shell/notify'
import { accessTo, announce, participantsOf } from '../access'
import { subtasksOf } from '../progress'
import { automations, dueNotices, isOver, milestones, projects, projectTasks } from '../records'
import { changeTask } from './change'

type Task = Saved<ProjectTask>
/**
 * Without `before` the task has just been created.
 */
type Change = { record: Task; before?: Task }
type Trigger = [kind: string, task: Task]

function triggersOf({ record, before }: Change): Trigger[] {
  const triggers: Trigger[] = []
  // Also true for a new task, so one created as 'completada' sets off both the creation and the
  // completion trigger.
  const isChanged = before?.estado !== record.estado
  if (!before) triggers.push(['tarea_creada', record])
  else if (isChanged) triggers.push(['tarea_estado_cambio', record])
  if (isChanged && record.estado === 'completada') {
    triggers.push(['tarea_completada', record])
    // This trigger carries the parent, so its rules act on the parent and not on the subtask just
    // finished. A cancelled subtask holds it back, because every one must be 'completada'.
    const parent = projectTasks.find(record.tarea_padre_id)
    if (parent && subtasksOf(parent.id).every(({ estado }) => estado === 'completada'))
      triggers.push(['todas_subtareas_completadas', parent])
  }
  const earlier = before ? assigneesOf(before) : []
  // Only a newly added person counts: going from [4] to [4, 7] sets it off, going from [4, 7] to
  // [7] does not.
  if (assigneesOf(record).some(id => !earlier.includes(id))) triggers.push(['tarea_asignada', record])
  return triggers
}

function fits({ trigger_tipo, trigger_config }: StoredRule, { record, before }: Change): boolean {
  if (trigger_tipo !== 'tarea_estado_cambio') return true
  const { estado_origen: from, estado_destino: to } = trigger_config
  // An empty side matches any state. With only `from` set to 'pendiente', the rule applies to
  // every move out of that state.
  return (!from || from === before?.estado) && (!to || to === record.estado)
}

/** Does what the rule says, and gives the task that it changed. */
function act({ nombre, accion_tipo, accion_config }: StoredRule, task: Task): Change | undefined {
  const { estado, prioridad, usuario_id, destinatario, mensaje, hito_id } = accion_config
  const change = (one: Task, values: Partial<ProjectTask>) => ({
    before: one,
    record: changeTask(one, values),
  })
  const project = projects.findOrFail(task.proyecto_id)
  switch (accion_tipo) {
    case 'cambiar_estado_tarea':
      // Undefined means that nothing was changed, and so nothing further is queued.
      return estado && estado !== task.estado ? change(task, { estado: String(estado) }) : undefined
    case 'cambiar_prioridad':
      // Tasks have another word for the most urgent.
      return prioridad
        ? change(task, { prioridad: prioridad === 'urgente' ? 'critica' : String(prioridad) })
        : undefined
    case 'asignar_usuario': {
      const id = Number(usuario_id)
      if (!participantsOf(project).includes(id)) return undefined
      // The person goes to the front, since settled takes the first id as asignado_a. Assigning 7
      // to a task of [4, 7] gives [7, 4].
      return change(task, { asignados_ids: [id, ...assigneesOf(task).filter(other => other !== id)] })
    }
    case 'mover_a_hito':
      // A milestone of another project is not accepted.
      return milestones.find(hito_id)?.proyecto_id === task.proyecto_id
        ? change(task, { hito_id: Number(hito_id) })
        : undefined
    case 'completar_tarea_padre': {
      const parent = projectTasks.find(task.tarea_padre_id)
      // The change returned is that of the parent, so the rules that follow look at the parent.
      return parent && parent.estado !== 'completada' ? change(parent, { estado: 'completada' }) : undefined
    }
    case 'enviar_notificacion': {
      const people = {
        asignado: assigneesOf(task),
        creador: [task.creador_id],
        especifico: [Number(usuario_id)],
      }[String(destinatario)]
      // An unknown kind of recipient gives no list, and nobody is notified.
      for (const id of people ?? []) {
        const person = users.find(id)
        // Whoever has left the project hears no more of it.
        if (!person || !accessTo(project, person).tabs.includes('tareas')) continue
        notify({
          tipo: 'info',
          titulo: nombre,
          mensaje: String(mensaje || task.titulo),
          url: `/proyectos/${project.id}`,
          usuario_id: person.id,
        })
      }
    }
  }
}

const rulesFor = (task: Task, trigger: string) =>
  automations.where({ proyecto_id: task.proyecto_id, activo: true, trigger_tipo: trigger })

/** One rule may set off another, but none acts twice: two that answer each other come to an end. */
projectTasks.afterWrite(({ action, record, before }) => {
  if (action === 'removed' || automations.count({ proyecto_id: record.proyecto_id }) === 0) return
  const done = new Set<number>()
  const changes: Change[] = [{ record, before }]
  // The loop also reaches changes pushed while it runs, which makes the array a queue. It ends
  // because `done` lets each rule act once and there are finitely many rules.
  for (const change of changes) {
    for (const [trigger, task] of triggersOf(change)) {
      for (const rule of rulesFor(task, trigger)) {
        // Read again because an earlier rule may have changed or removed the task. fits still
        // judges the change that set the rule off.
        const present = projectTasks.find(task.id)
        if (done.has(rule.id) || !present || !fits(rule, change)) continue
        done.add(rule.id)
        const next = act(rule, present)
        if (next) changes.push(next)
      }
    }
  }
})

const IS_OVER = ['completada', 'cancelada']

/**
 * A task without a date gives an empty text, which sorts before any day and so never counts as
 * due.
 */
const dueDayOf = ({ fecha_vencimiento }: ProjectTask) => fecha_vencimiento?.slice(0, 10) ?? ''

/** Also what got its date, or its rule, when fewer days were left than the rule names. */
daily('proyectos.vencimientos', '08:00', () => {
  const day = today()
  // Notices for past days can go, because a task dated before today is not picked below.
  for (const { id } of dueNotices.where(({ vence }) => vence < day)) dueNotices.remove(id)
  for (const rule of automations.where({ activo: true, trigger_tipo: 'fecha_vencimiento_cercana' })) {
    if (isOver(projects.find(rule.proyecto_id))) continue
    // A missing, unreadable or zero number of days counts as 1.
    const last = dayIn(Number(rule.trigger_config.dias_antes) || 1)
    // The date is part of the key, so a task moved to another day is due for the rule again.
    const known = new Set(
      dueNotices.where({ regla_id: rule.id }).map(({ tarea_id, vence }) => `${tarea_id} ${vence}`),
    )
    const due = projectTasks.where(task => {
      const vence = dueDayOf(task)
      if (task.proyecto_id !== rule.proyecto_id || IS_OVER.includes(task.estado)) return false
      return vence >= day && vence <= last && !known.has(`${task.id} ${vence}`)
    })
    for (const task of due) {
      act(rule, task)
      // Written after the action: if act throws, no notice is left and the task is still open for
      // a later run.
      dueNotices.create({ regla_id: rule.id, tarea_id: task.id, vence: dueDayOf(task) })
    }
    if (due.length) announce(rule.proyecto_id)
  }
})
