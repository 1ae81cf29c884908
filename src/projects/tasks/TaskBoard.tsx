/*
 * Shows the tasks of a project as a board with a column per state, with a choice of order and of
 * assignee above it. The tasks come from the props and pass through a filter and then a sort on
 * each render; local state holds just the two choices and the open menu. A dropped card is sent to
 * the server by move, which tells the board whether the write counts as done. Viewing, editing and
 * deleting are left to the callbacks of the parent.
 */
import { router } from '@inertiajs/react'
import clsx from 'clsx'
import {
  Clock,
  EllipsisVertical,
  Eye,
  GripVertical,
  ListChecks,
  MessageSquare,
  Pencil,
  Trash2,
  TriangleAlert,
} from 'lucide-react'
import { useState } from 'react'
import { counted, today } from '@/lib/format'
import { fullName } from '@/lib/people'
import type { AssignableUser } from '@/projects/model/assignable'
import { dayAndMonth } from '@/projects/model/dates'
import { BOARD_ORDERS, inOrder, isAssignedTo } from '@/projects/model/taskOrders'
import { isLate, type ShownTask, taskStates } from '@/projects/model/tasks'
import { priorityDot } from '@/projects/tasks/looks'
import { isDone } from '@/shell/forms/judgedWrite'
import { write } from '@/shell/forms/write'
import { Avatar } from '@/ui/Avatar'
import { Board } from '@/ui/Board'
import { Button } from '@/ui/Button'
import { NativeSelect } from '@/ui/Field'
import { AnchoredMenu, MenuItem } from '@/ui/Menu'

/**
 * The ids must equal the values of estado, because columnOf returns that field to place a card.
 * The order here is the order of the columns, and the titles are looked up once, when the module
 * loads.
 */
const COLUMNS = [
  { id: 'pendiente', color: '#64748B' },
  { id: 'en_progreso', color: '#3B82F6' },
  { id: 'completada', color: '#10B981' },
  { id: 'cancelada', color: '#EF4444' },
].map(column => ({ ...column, title: taskStates.label(column.id) }))

/**
 * The two permissions are independent: canMove decides about dragging, canManage about the menu on
 * a card. Opening a task by its card needs neither.
 */
type TaskBoardProps = {
  project: number
  tasks: ShownTask[]
  people: AssignableUser[]
  canMove: boolean
  canManage: boolean
  onView: (task: ShownTask) => void
  onEdit: (task: ShownTask) => void
  onDelete: (task: ShownTask) => void
}

export function TaskBoard(props: TaskBoardProps) {
  const { project, tasks, people, canMove, canManage, onView, onEdit, onDelete } = props
  const [order, setOrder] = useState('orden')
  const [person, setPerson] = useState('todos')
  // Holds the task together with the button that was pressed, so one menu beside the board serves
  // the cards and knows where to appear. Undefined means closed.
  const [menu, setMenu] = useState<{ task: ShownTask; anchor: HTMLElement }>()
  // Tasks in a state that taskStates does not know are left out before the board sees them. The
  // count above the columns is taken from this list, so it follows the filter by person: with 10
  // tasks, 3 of them assigned to the chosen one, it says 3.
  const placed = tasks.filter(
    task => taskStates.has(task.estado) && (person === 'todos' || isAssignedTo(task, Number(person))),
  )
  const cards = inOrder(placed, order)

  // Sends the new column as estado, the place in it as orden and the state the card came from as
  // desde. useTasksWithWaiting reads estado and orden back from a move that still waits in the
  // queue, so renaming either here means changing it there as well.
  const move = async (task: ShownTask, { column, index }: { column: string | number; index: number }) => {
    const outcome = await write(
      'PATCH',
      route('proyectos.mover-kanban', [project, task.id]),
      { estado: column, orden: index, desde: task.estado },
      {
        preserveScroll: true,
        failed: 'No se movió la tarea',
        unanswered: 'No llegó la respuesta: el tablero muestra cómo quedó',
        queuedAs: { title: `Mover ${task.titulo}`, href: route('proyectos.show', project) },
      },
    )
    // Nobody knows where it is now.
    if (outcome.kind === 'unanswered') router.reload()
    // The board learns just yes or no, not the outcome itself; that is why the messages for a
    // failed or unanswered move are given to write above.
    return isDone(outcome)
  }

  // The filter by person is left out when there is nobody to choose. Missing permissions are
  // passed on as undefined handlers: without onMove the board gets no way to report a drop, and
  // without onMenu the card draws no button.
  return (
    <div className="flex flex-col gap-3">
      <div className="flex items-center gap-2 phone:flex-wrap">
        <NativeSelect
          aria-label="Ordenar por"
          className="min-w-0 phone:w-auto max-phone:flex-1"
          value={order}
          options={BOARD_ORDERS}
          onChange={event => setOrder(event.target.value)}
        />
        {people.length > 0 && (
          <NativeSelect
            aria-label="Asignado"
            className="min-w-0 phone:w-auto max-phone:flex-1"
            value={person}
            options={[
              { value: 'todos', label: 'Todos los usuarios' },
              ...people.map(({ id, nombre, tipo }) => ({
                value: String(id),
                label: tipo === 'invitado' ? `${nombre} (Inv.)` : nombre,
              })),
            ]}
            onChange={event => setPerson(event.target.value)}
          />
        )}
        <span className="shrink-0 text-muted-foreground phone:ml-auto">
          {counted(placed.length, 'tarea')}
        </span>
      </div>
      <Board
        label="Tareas por estado"
        columns={COLUMNS}
        cards={cards}
        columnOf={({ estado }) => estado}
        nameOf={({ titulo }) => titulo}
        onOpen={onView}
        onMove={canMove ? move : undefined}
        cardHeight={112}
        stacked
      >
        {task => (
          <TaskCard
            task={task}
            canMove={canMove}
            onMenu={canManage ? anchor => setMenu({ task, anchor }) : undefined}
          />
        )}
      </Board>
      {menu && (
        <AnchoredMenu anchor={menu.anchor} onClose={() => setMenu(undefined)}>
          <MenuItem icon={<Eye />} onClick={() => onView(menu.task)}>
            Ver detalle
          </MenuItem>
          <MenuItem icon={<Pencil />} onClick={() => onEdit(menu.task)}>
            Editar
          </MenuItem>
          <MenuItem icon={<Trash2 />} destructive onClick={() => onDelete(menu.task)}>
            Eliminar
          </MenuItem>
        </AnchoredMenu>
      )}
    </div>
  )
}

/**
 * The card passes its own button element to onMenu, which becomes the anchor of the menu.
 */
type TaskCardProps = { task: ShownTask; canMove: boolean; onMenu?: (anchor: HTMLElement) => void }

/**
 * Besides the grip, canMove shifts the menu button: on touch screens it is placed outside the
 * card's right edge, above the handle there, while with a mouse it stays in the title row.
 */
function TaskCard({ task, canMove, onMenu }: TaskCardProps) {
  // The two counts are compared with 0 further down rather than used as conditions themselves,
  // since React would print a bare 0 on the card.
  const { titulo, prioridad, hito, fecha_vencimiento, subtareas_count, comentarios_count, asignado } = task
  // Worked out on each render against the current day, so nothing has to be stored when a task
  // becomes late. It shows just where there is a due date, as a warning icon and a colour in place
  // of the clock.
  const late = isLate(task, today())
  // The title is cut after two lines and keeps its full text in the tooltip; the milestone gets a
  // single line. Of the assignee's nombre the part before the first space is shown, so 'Ana María'
  // appears as 'Ana', with the full name in the tooltip.
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex items-start gap-1.5">
        {canMove && (
          <GripVertical
            className="-ml-1 mt-0.5 size-4 shrink-0 text-muted-foreground pointer-coarse:hidden"
            aria-hidden
          />
        )}
        <span
          className="mt-1.5 size-2 shrink-0 rounded-full"
          style={{ background: priorityDot(prioridad) }}
          aria-hidden
        />
        <span className="line-clamp-2 min-w-0 flex-1 font-medium" title={titulo}>
          {titulo}
        </span>
        {onMenu && (
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Acciones de ${titulo}`}
            // Above the handle of a finger, not in a column of its own.
            className={clsx(
              '-mt-1.5 -mr-2',
              canMove &&
                'pointer-coarse:absolute pointer-coarse:-top-1 pointer-coarse:-right-11 pointer-coarse:z-1',
            )}
            onClick={event => onMenu(event.currentTarget)}
          >
            <EllipsisVertical />
          </Button>
        )}
      </div>
      {hito && <span className="truncate text-muted-foreground text-xs">🏁 {hito.titulo}</span>}
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-muted-foreground text-xs [&_svg]:size-3.5">
        {fecha_vencimiento && (
          <span className={late ? 'flex items-center gap-1 text-error-ink' : 'flex items-center gap-1'}>
            {late ? <TriangleAlert aria-label="Atrasada" /> : <Clock aria-hidden />}
            {dayAndMonth(fecha_vencimiento)}
          </span>
        )}
        {subtareas_count > 0 && (
          <span className="flex items-center gap-1" title="Subtareas">
            <ListChecks aria-hidden /> {subtareas_count}
          </span>
        )}
        {comentarios_count > 0 && (
          <span className="flex items-center gap-1" title="Comentarios">
            <MessageSquare aria-hidden /> {comentarios_count}
          </span>
        )}
        {asignado && (
          <span className="ml-auto flex items-center gap-1.5" title={fullName(asignado)}>
            <Avatar
              name={fullName(asignado)}
              src={asignado.foto_perfil_url}
              className="size-5 text-[0.6rem]"
            />
            {asignado.nombre.split(' ')[0]}
          </span>
        )}
      </div>
    </div>
  )
}
