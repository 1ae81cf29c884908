/*
 * Shows one task in a side sheet, with its subtasks, the tasks it waits for and its comments. The
 * basic facts come from the task list that the caller already holds, the rest from a request made
 * by TaskDetails. Subtasks, Dependencies and TaskComments each write their own changes and then
 * call the reload of that shared lookup, so what they show comes from the server's answer and not
 * from local edits. If the task is no longer in the list, a warning and the unsent comment take
 * its place.
 */
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { formatDay, formatNumber } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import type { Lookup } from '@/lib/useLookup'
import type { AssignableUser } from '@/projects/model/assignable'
import { assigneesOf, dependencyKinds, type ShownTask, shownTaskStates } from '@/projects/model/tasks'
import { LeftComment, type ShownComment, TaskComments } from '@/projects/tasks/TaskComments'
import { useWithPage } from '@/projects/tasks/useWithPage'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { complaintOf, writeJson } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Facts } from '@/ui/Facts'
import { Input, NativeSelect } from '@/ui/Field'
import { Looked } from '@/ui/Looked'
import { ProgressBar } from '@/ui/ProgressBar'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { Sheet } from '@/ui/Sheet'
import { StatusBadge } from '@/ui/StatusBadge'
import { toast } from '@/ui/toast'

/**
 * The answer of the details request. The rows of dependencias have an id of their own, used to
 * remove the link, next to depende_de_id, which is the task waited for.
 */
type Details = {
  tarea: ShownTask & { creador?: string | null }
  subtareas: { id: number; titulo: string; estado: string }[]
  dependencias: { id: number; depende_de_id: number; titulo: string; estado?: string; tipo: string }[]
  comentarios: ShownComment[]
}

type TaskSheetProps = {
  project: number
  /** The one to show, which a colleague may have deleted meanwhile. */
  shown?: number
  /** Those that it may wait for. */
  tasks: ShownTask[]
  /**
   * Turns assignee ids into names; an id that isn't found here is left out.
   */
  people: AssignableUser[]
  canWork: boolean
  /**
   * Without it the sheet has no edit button.
   */
  onEdit?: (task: ShownTask) => void
  onClose: () => void
}

export function TaskSheet(props: TaskSheetProps) {
  const { project, shown, tasks, onEdit, onClose } = props
  // Looked up on each render, so an edited task shows its new values and a deleted one gives
  // undefined. No shown id and an id without a task are different cases: the first closes the
  // sheet, the second opens it with the warning.
  const task = tasks.find(({ id }) => id === shown)
  // Opening is governed by shown alone, so only a request to close is passed on. The key on
  // TaskDetails drops the state of the parts inside, such as a half-chosen dependency, when
  // another task is shown.
  return (
    <Sheet
      open={shown !== undefined}
      onOpenChange={open => open || onClose()}
      side="right"
      className="phone:w-[34rem]"
      title={task?.titulo ?? 'Tarea eliminada'}
      footer={
        task &&
        onEdit && (
          <Button variant="outline" onClick={() => onEdit(task)}>
            <Pencil /> Editar
          </Button>
        )
      }
    >
      {/* Nothing of one task ever stands under another. */}
      {task && <TaskDetails key={task.id} {...props} task={task} />}
      {shown !== undefined && !task && (
        <div className="flex flex-col gap-3">
          <Alert tone="warning">Alguien eliminó esta tarea mientras la tenías abierta.</Alert>
          <LeftComment place={[project, shown]} />
        </div>
      )}
    </Sheet>
  )
}

/**
 * Description, progress and most facts are drawn at once from task; the creator is filled in when
 * the details arrive, and the three sections below wait for them inside Looked.
 */
function TaskDetails({ project, task, tasks, people, canWork }: TaskSheetProps & { task: ShownTask }) {
  const place: [number, number] = [project, task.id]
  const details = useWithPage<Details>(route('proyectos.tareas.show', place))
  const names = assigneesOf(task)
    .map(id => people.find(person => person.id === id)?.nombre)
    .filter(Boolean)
  // The choices for a new dependency leave out the task itself and those it already waits for:
  // with tasks 1, 2 and 3, task 1 open and already waiting for 2, only 3 is offered.
  return (
    <div className="flex flex-col gap-6">
      {task.descripcion && <p className="wrap-anywhere whitespace-pre-line">{task.descripcion}</p>}
      <div className="flex items-center gap-2">
        <ProgressBar value={task.porcentaje_avance} label="Avance de la tarea" />
        <span className="tabular-nums">{task.porcentaje_avance}%</span>
      </div>
      <Facts
        facts={[
          ['Estado', <StatusBadge key="state" of={shownTaskStates} value={task.estado} />],
          ['Prioridad', <StatusBadge key="priority" of={priorities} value={task.prioridad} />],
          ['Asignados', names.join(', ')],
          ['Hito', task.hito?.titulo],
          ['Inicio', formatDay(task.fecha_inicio, '-')],
          ['Vencimiento', formatDay(task.fecha_vencimiento, '-')],
          ['Horas estimadas', formatNumber(task.horas_estimadas, '-')],
          ['Creada por', details.data?.tarea.creador],
        ]}
      />
      <Looked of={details}>
        {data => (
          <div className="flex flex-col gap-6">
            <Subtasks place={place} details={details} rows={data.subtareas} canWork={canWork} />
            <Dependencies
              place={place}
              details={details}
              rows={data.dependencias}
              choices={tasks.filter(
                ({ id }) => id !== task.id && !data.dependencias.some(one => one.depende_de_id === id),
              )}
              canWork={canWork}
            />
            <TaskComments
              place={place}
              comments={data.comentarios}
              canComment={canWork}
              onChange={details.reload}
            />
          </div>
        )}
      </Looked>
    </div>
  )
}

/**
 * What the sections share: place is project then task, and details is passed for its reload.
 */
type PartProps = { place: [number, number]; details: Lookup<Details>; canWork: boolean }

const Heading = ({ children }: { children: string }) => <h3 className="font-semibold">{children}</h3>

/**
 * Adding and changing subtasks are tracked apart: the form has its own busy state, while one other
 * covers ticking and deleting in all rows. A write to one row therefore disables the controls of
 * every row, but not the field for a new one.
 */
function Subtasks({ place, details, rows, canWork }: PartProps & { rows: Details['subtareas'] }) {
  // Named after the task id, place[1], so a title begun under one task is kept apart from that of
  // another.
  const form = useWriteForm({ titulo: '' }, { of: `subtarea ${place[1]}` })
  // Used for both the check and the request, so surrounding spaces are neither counted nor sent;
  // the field itself keeps what was typed.
  const titulo = form.fields.titulo.trim()
  const { busy, run } = useBusy<void>()
  const add = async () => {
    const address = route('proyectos.tareas.subtareas.store', place)
    const outcome = await form.sendJson('POST', address, {
      body: { titulo },
      failed: 'La subtarea no se agregó',
    })
    // Stops before the reset, so a title that wasn't recorded stays in the field.
    if (outcome.kind !== 'recorded') return
    form.reset()
    details.reload()
  }
  // Serves ticking, with a body, and deleting, without one. The checkbox takes its state from the
  // loaded rows, so a write that isn't recorded leaves it as it was.
  const send = (method: 'PUT' | 'DELETE', url: string, body?: object) =>
    run(async () => {
      const outcome = await writeJson(method, url, body)
      if (outcome.kind === 'recorded') details.reload()
    })
  const addressOf = (id: number) => route('proyectos.tareas.subtareas.update', [...place, id])
  // Feeds the heading: two completed out of five reads "Subtareas (2/5)".
  const finished = rows.filter(({ estado }) => estado === 'completada').length
  return (
    <section className="flex flex-col gap-2">
      <Heading>{rows.length ? `Subtareas (${finished}/${rows.length})` : 'Subtareas'}</Heading>
      {rows.map(({ id, titulo, estado }) => (
        <div key={id} className="flex items-center gap-2">
          <CheckboxField
            className="flex-1"
            label={<span className={estado === 'completada' ? 'line-through opacity-70' : ''}>{titulo}</span>}
            checked={estado === 'completada'}
            disabled={!canWork || busy}
            onCheckedChange={completada => void send('PUT', addressOf(id), { completada })}
          />
          {canWork && (
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Eliminar ${titulo}`}
              disabled={busy}
              onClick={async () => {
                const question = { title: `¿Eliminar "${titulo}"?`, confirmText: 'Eliminar' }
                // The question is awaited before send, so the rows aren't marked busy while it is
                // open.
                if (await ask({ ...question, variant: 'destructive' })) void send('DELETE', addressOf(id))
              }}
            >
              <Trash2 />
            </Button>
          )}
        </div>
      ))}
      {rows.length === 0 && !canWork && <p className="text-muted-foreground">Sin subtareas</p>}
      {canWork && (
        <form
          className="flex gap-2"
          onSubmit={event => {
            // Keeps the browser from submitting the form itself, which would load a new page.
            event.preventDefault()
            // A blank title is ignored without a message. During a write the disabled submit
            // button also keeps Enter from sending the form again.
            if (titulo) void add()
          }}
        >
          <Input
            aria-label="Nueva subtarea"
            placeholder="Nueva subtarea"
            readOnly={form.busy}
            value={form.fields.titulo}
            onChange={event => form.change({ titulo: event.target.value })}
          />
          <Button
            type="submit"
            variant="outline"
            size="icon"
            aria-label="Agregar subtarea"
            disabled={form.busy}
          >
            <Plus />
          </Button>
        </form>
      )}
    </section>
  )
}

/**
 * Shared by both ways in which adding can fail: the last resort of the alert and the title of the
 * toast.
 */
const FAILED_DEPENDENCY = 'Error al crear dependencia'

type DependenciesProps = PartProps & { rows: Details['dependencias']; choices: ShownTask[] }

/**
 * Lists what the task waits for and holds the small form that adds to it. The form's state lives
 * here and not in the form, so cancelling hides it but keeps the chosen task and kind for the next
 * opening.
 */
function Dependencies({ place, details, rows, choices, canWork }: DependenciesProps) {
  const [isAdding, setAdding] = useState(false)
  // Holds the task id as a string, as the select needs; it becomes a number when it is sent.
  const [chosen, setChosen] = useState('')
  const [kind, setKind] = useState('fin_inicio')
  const { busy, run } = useBusy<void>()
  // Uses judgedCall and reports failures itself, because a refusal carries a reason from the
  // server that should be shown. Any failure leaves the form open with its choices, ready for
  // another attempt.
  const add = () =>
    run(async () => {
      if (!chosen) return
      const outcome = await judgedCall<{ message: string }>(
        'POST',
        route('proyectos.tareas.dependencias.store', place),
        { body: { depende_de_id: Number(chosen), tipo: kind, retraso_dias: 0 } },
      )
      // A refusal shows the server's message, or else the offline error, or else the general text.
      // Other failures go to a toast described by complaintOf.
      if (outcome.kind === 'refused')
        return alert(outcome.data.message ?? outcome.errors.offline ?? FAILED_DEPENDENCY)
      if (outcome.kind !== 'recorded')
        return void toast.error(FAILED_DEPENDENCY, { description: complaintOf(outcome) })
      // The chosen task is cleared because it drops out of the choices after the reload. The kind
      // is left alone, so the next dependency starts with the one used last.
      setChosen('')
      setAdding(false)
      details.reload()
    })
  // Takes the id of the link, not of the task waited for, and asks no question first: the task
  // itself stays, and the link can be added again.
  const remove = (id: number) =>
    run(async () => {
      const outcome = await writeJson(
        'DELETE',
        route('proyectos.tareas.dependencias.destroy', [...place, id]),
      )
      if (outcome.kind === 'recorded') details.reload()
    })
  // The button that opens the form is hidden when no task is left to choose, and while the form is
  // already open.
  return (
    <section className="flex flex-col gap-2">
      <div className="flex items-center justify-between">
        <Heading>Espera por</Heading>
        {canWork && !isAdding && choices.length > 0 && (
          <Button variant="ghost" size="small" onClick={() => setAdding(true)}>
            <Plus /> Dependencia
          </Button>
        )}
      </div>
      {rows.map(({ id, titulo, estado, tipo }) => (
        <div key={id} className="flex items-center gap-2">
          <span className="min-w-0 flex-1">
            <span className="wrap-anywhere">{titulo}</span>
            <span className="block text-muted-foreground text-xs">{dependencyKinds.label(tipo)}</span>
          </span>
          <StatusBadge of={shownTaskStates} value={estado} />
          {canWork && (
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Quitar ${titulo}`}
              disabled={busy}
              onClick={() => void remove(id)}
            >
              <Trash2 />
            </Button>
          )}
        </div>
      ))}
      {rows.length === 0 && !isAdding && (
        <p className="text-muted-foreground">No espera por ninguna tarea.</p>
      )}
      {isAdding && (
        <div className="flex flex-col gap-2 rounded-sm border border-border p-3">
          <SearchableSelect
            aria-label="Tarea"
            placeholder="Elegir tarea"
            value={chosen}
            options={choices.map(({ id, titulo }) => ({ value: String(id), label: titulo }))}
            onValueChange={setChosen}
          />
          <NativeSelect
            aria-label="Tipo de dependencia"
            value={kind}
            options={dependencyKinds.options}
            onChange={event => setKind(event.target.value)}
          />
          <div className="flex justify-end gap-2">
            <Button variant="outline" size="small" onClick={() => setAdding(false)}>
              Cancelar
            </Button>
            <Button size="small" disabled={busy || !chosen} onClick={() => void add()}>
              Agregar
            </Button>
          </div>
        </div>
      )}
    </section>
  )
}
