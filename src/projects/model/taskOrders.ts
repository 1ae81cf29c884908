import { priorityWeight } from '@/lib/priorities'
import { assigneesOf, type ProjectTask } from '@/projects/model/tasks'

type Sorted = Pick<ProjectTask, 'titulo' | 'prioridad' | 'fecha_vencimiento' | 'orden'>

export const TASK_ORDERS = [
  { value: 'prioridad_desc', label: 'Prioridad: Mayor' },
  { value: 'prioridad_asc', label: 'Prioridad: Menor' },
  { value: 'fecha_asc', label: 'Vence: Próximo' },
  { value: 'fecha_desc', label: 'Vence: Lejano' },
  { value: 'nombre_asc', label: 'Nombre: A-Z' },
  { value: 'nombre_desc', label: 'Nombre: Z-A' },
]
/** The board has an order of its people's own besides. */
export const BOARD_ORDERS = [{ value: 'orden', label: 'Orden manual' }, ...TASK_ORDERS]

// One for all: asking each text for its language takes many times as long.
const spanish = new Intl.Collator('es')

/** Tasks without a date come last, whichever way the others stand. */
const byDate = (way: 1 | -1) => (one: Sorted, other: Sorted) => {
  const [a, b] = [one.fecha_vencimiento?.slice(0, 10), other.fecha_vencimiento?.slice(0, 10)]
  if (!a || !b) return Number(!a) - Number(!b)
  return a === b ? 0 : a < b ? -way : way
}

const COMPARE: Record<string, (one: Sorted, other: Sorted) => number> = {
  orden: (one, other) => (one.orden ?? 0) - (other.orden ?? 0),
  prioridad_desc: (one, other) => priorityWeight(other.prioridad) - priorityWeight(one.prioridad),
  prioridad_asc: (one, other) => priorityWeight(one.prioridad) - priorityWeight(other.prioridad),
  fecha_asc: byDate(1),
  fecha_desc: byDate(-1),
  nombre_asc: (one, other) => spanish.compare(one.titulo, other.titulo),
  nombre_desc: (one, other) => spanish.compare(other.titulo, one.titulo),
}

/** Equal tasks keep the order in which they came. */
export const inOrder = <Task extends Sorted>(tasks: readonly Task[], order: string): Task[] =>
  tasks.toSorted(COMPARE[order] ?? COMPARE.orden)

export const isAssignedTo = (task: Pick<ProjectTask, 'asignados_ids' | 'asignado_a'>, user: number) =>
  assigneesOf(task).includes(user) || task.asignado_a === user

type OnBoard = Pick<ProjectTask, 'id' | 'estado' | 'orden'>

/** The tasks of a column after one was put at a place in it, each with its new position. */
export function withMoved<Task extends OnBoard>(
  tasks: readonly Task[],
  id: number,
  estado: string,
  at: number,
) {
  const moved = tasks.find(task => task.id === id)
  if (!moved) return []
  const others = tasks
    .filter(task => task.estado === estado && task.id !== id)
    .toSorted((one, other) => (one.orden ?? 0) - (other.orden ?? 0))
  return others.toSpliced(at, 0, { ...moved, estado }).map((task, orden) => ({ ...task, orden }))
}
