/*
 * Shows the tasks of a project as a table that can be filtered, sorted and extended in steps. On
 * each render the tasks pass through the filters, then the chosen order, then the row limit, so
 * the table follows the tasks prop without a copy of its own. Viewing, editing and deleting are
 * handed to the caller, while completing and reopening are written directly by DoneButton.
 */
import { Check, Eye, Pencil, RotateCcw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { today } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import type { AssignableUser } from '@/projects/model/assignable'
import { dayAndMonth } from '@/projects/model/dates'
import { inOrder, isAssignedTo, TASK_ORDERS } from '@/projects/model/taskOrders'
import { assigneesOf, isLate, type Milestone, type ShownTask, shownTaskStates } from '@/projects/model/tasks'
import { listPriorities } from '@/projects/tasks/looks'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { NativeSelect } from '@/ui/Field'
import { MenuItem } from '@/ui/Menu'
import { Settling } from '@/ui/Settling'
import { StatusBadge } from '@/ui/StatusBadge'

type TaskListProps = {
  project: number
  tasks: ShownTask[]
  hitos: Milestone[]
  people: AssignableUser[]
  canWork: boolean
  canManage: boolean
  onView: (task: ShownTask) => void
  onEdit: (task: ShownTask) => void
  onDelete: (task: ShownTask) => void
}

/**
 * Stands for "no restriction" in each filter, so it must differ from any real option value.
 */
const ALL = 'todos'
/**
 * Both the first state and what removing the filters goes back to; its keys are also the names
 * that select accepts.
 */
const START = { estado: ALL, hito: ALL, prioridad: ALL, persona: ALL }
/** More rows than these are drawn only when somebody asks for them. */
const STEP = 100

export function TaskList(props: TaskListProps) {
  const { project, tasks, hitos, people, canWork, canManage, onView, onEdit, onDelete } = props
  const [filters, setFilters] = useState(START)
  const [order, setOrder] = useState('prioridad_desc')
  const [limit, setLimit] = useState(STEP)
  // Looks names up by id, so the assignee cells needn't search people for each task.
  const names = new Map(people.map(({ id, nombre }) => [id, nombre]))
  const { estado, hito, prioridad, persona } = filters
  // A task must pass all four filters. Select values are strings, so the milestone id is turned
  // into one before comparing: hito_id 7 matches "7". The value "sin_hito" picks tasks without a
  // milestone, and the person is turned back into a number for isAssignedTo.
  const found = tasks.filter(
    task =>
      (estado === ALL || task.estado === estado) &&
      (hito === ALL || (hito === 'sin_hito' ? !task.hito_id : String(task.hito_id) === hito)) &&
      (prioridad === ALL || task.prioridad === prioridad) &&
      (persona === ALL || isAssignedTo(task, Number(persona))),
  )
  const rows = inOrder(found, order)
  // Taken once per render, so all rows are judged late against the same day.
  const day = today()
  const columns: Column<ShownTask>[] = [
    ...(canWork
      ? [
          {
            key: 'hecha',
            header: '',
            width: '3.5rem',
            phone: 'corner' as const,
            // The key ties the button's busy state to its task, so a cell that comes to hold
            // another task starts afresh.
            cell: (task: ShownTask) => <DoneButton key={task.id} project={project} task={task} />,
          },
        ]
      : []),
    {
      key: 'titulo',
      header: 'Tarea',
      phone: 'title',
      width: '34%',
      cell: ({ titulo, hito }) => <TwoLines first={titulo} second={hito?.titulo ?? 'Sin hito'} />,
    },
    {
      key: 'estado',
      header: 'Estado',
      width: '8.5rem',
      cell: ({ estado }) => <StatusBadge of={shownTaskStates} value={estado} />,
    },
    {
      key: 'prioridad',
      header: 'Prioridad',
      width: '7rem',
      cell: ({ prioridad }) => <StatusBadge of={listPriorities} value={prioridad} />,
    },
    {
      key: 'asignados',
      header: 'Asignados',
      // Ids without an entry in people are dropped: with assignees 4 and 9 and only 4 known, the
      // cell shows that one name. A dash appears when no name is left.
      cell: task =>
        assigneesOf(task)
          .map(id => names.get(id))
          .filter(Boolean)
          .join(', ') || '-',
    },
    {
      key: 'vence',
      header: 'Vence',
      width: '6.5rem',
      cell: task => (
        <span className={isLate(task, day) ? 'text-error-ink' : undefined}>
          {dayAndMonth(task.fecha_vencimiento, '-')}
        </span>
      ),
    },
  ]
  // Builds one filter. The label of the "all" option doubles as the accessible name, since the
  // select has no visible label.
  const select = (name: keyof typeof START, all: string, options: { value: string; label: string }[]) => (
    <NativeSelect
      aria-label={all}
      className="w-auto max-phone:shrink-0"
      value={filters[name]}
      options={[{ value: ALL, label: all }, ...options]}
      onChange={event => {
        setFilters({ ...filters, [name]: event.target.value })
        // Another filter gives another set of rows, so the list goes back to its first step.
        // Changing the order keeps the limit, as the same rows remain.
        setLimit(STEP)
      }}
    />
  )
  // Tells an empty project from filters that match nothing; the empty state words the two
  // differently and offers to remove the filters in the second case.
  const isFiltered = Object.values(filters).some(value => value !== ALL)
  // The limit is applied after sorting, so the rows shown are the first of the whole order. With
  // 250 matches the table shows 100 and the button says 150 remain; one press gives 200 and 50,
  // the next shows all and the button goes.
  return (
    <div className="flex flex-col gap-3">
      {/* One row on phones, to be pushed sideways: the tasks are what people come for. */}
      <div className="flex flex-wrap items-center gap-2 max-phone:-mx-4 max-phone:flex-nowrap max-phone:overflow-x-auto max-phone:px-4 max-phone:[scrollbar-width:none]">
        {select('estado', 'Todos los estados', shownTaskStates.options)}
        {select('hito', 'Todos los hitos', [
          { value: 'sin_hito', label: 'Sin hito' },
          ...hitos.map(({ id, titulo }) => ({ value: String(id), label: titulo })),
        ])}
        {select('prioridad', 'Todas las prioridades', priorities.options)}
        {select(
          'persona',
          'Todas las personas',
          people.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
        )}
        <NativeSelect
          aria-label="Ordenar por"
          className="w-auto max-phone:shrink-0 phone:ml-auto"
          value={order}
          options={TASK_ORDERS}
          onChange={event => setOrder(event.target.value)}
        />
      </div>
      <DataTable
        label="Tareas"
        rows={rows.slice(0, limit)}
        rowKey={({ id }) => id}
        columns={columns}
        onOpen={onView}
        actions={task => (
          <>
            <MenuItem icon={<Eye />} onClick={() => onView(task)}>
              Ver detalle
            </MenuItem>
            {canManage && (
              <>
                <MenuItem icon={<Pencil />} onClick={() => onEdit(task)}>
                  Editar
                </MenuItem>
                <MenuItem icon={<Trash2 />} destructive onClick={() => onDelete(task)}>
                  Eliminar
                </MenuItem>
              </>
            )}
          </>
        )}
        empty={
          <EmptyState
            title={isFiltered ? 'Ninguna tarea coincide' : 'Todavía no hay tareas'}
            action={
              isFiltered && (
                <Button variant="outline" onClick={() => setFilters(START)}>
                  Quitar filtros
                </Button>
              )
            }
          />
        }
      />
      {rows.length > limit && (
        <Button variant="outline" className="self-center" onClick={() => setLimit(limit + STEP)}>
          Mostrar más ({rows.length - limit})
        </Button>
      )}
    </div>
  )
}

/** A double tap would complete a task and open it again. */
function DoneButton({ project, task: { id, titulo, estado } }: { project: number; task: ShownTask }) {
  const { busy, run } = useBusy()
  // Any state other than "completada" counts as open, so the button completes it.
  const isCompleted = estado === 'completada'
  // Names the action for screen readers and also serves as the title of the queued write, where
  // the task must be recognisable by itself.
  const label = isCompleted ? `Reabrir ${titulo}` : `Completar ${titulo}`
  // Sends the state alone, leaving the other fields out of the request. Reopening sends
  // "pendiente" whatever the task was before it was completed, so a state held earlier doesn't
  // come back.
  const toggle = () =>
    run(() =>
      write(
        'PUT',
        route('proyectos.update-tarea', [project, id]),
        { estado: isCompleted ? 'pendiente' : 'completada' },
        { preserveScroll: true, queuedAs: { title: label, href: route('proyectos.show', project) } },
      ),
    )
  // Keyed by state, so a change of state mounts the wrapper and its button anew.
  return (
    <Settling key={estado}>
      <Button
        variant={isCompleted ? 'success' : 'outline'}
        size="icon"
        aria-label={label}
        title={isCompleted ? 'Marcar como pendiente' : 'Marcar como completada'}
        disabled={busy}
        onClick={toggle}
      >
        {isCompleted ? <RotateCcw /> : <Check />}
      </Button>
    </Settling>
  )
}
