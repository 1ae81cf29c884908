import { isForm, type QueuedRequest } from '@/offline/queue/queuedRequest'
import { useQueuedRequests, useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { withMoved } from '@/projects/model/taskOrders'
import type { ProjectTask } from '@/projects/model/tasks'

/** Without the fields that its form only sent along. */
function changesOf({ data, headers }: QueuedRequest): Record<string, unknown> {
  if (isForm(data)) return {}
  const untouched = (headers?.['X-Untouched-Fields'] ?? '').split(',').map(decodeURIComponent)
  return Object.fromEntries(Object.entries(data).filter(([name]) => !untouched.includes(name)))
}

const isEdit = ({ method, failure }: QueuedRequest) =>
  (method === 'PUT' || method === 'PATCH') && !failure?.refused

/**
 * A record with what waits on this device laid over it, oldest first: the next edit starts from there, and takes none of
 * it back. `address`: where its edits go.
 */
export function useWithWaiting<Values extends object>(values: Values, address: string): Values {
  const waiting = useQueuedRequestsTo(address).filter(isEdit)
  return Object.assign({}, values, ...waiting.map(changesOf))
}

/** The tasks of a board as they will be once everything that waits was sent. */
export function useTasksWithWaiting<Task extends ProjectTask>(tasks: Task[], project: number): Task[] {
  const ofTask = new RegExp(`/proyectos/${project}/tareas/(\\d+)(/mover)?$`)
  const waiting = useQueuedRequests().filter(isEdit)
  let now = tasks
  for (const entry of waiting) {
    const match = ofTask.exec(new URL(entry.url, window.location.href).pathname)
    if (!match) continue
    const id = Number(match[1])
    const changes = changesOf(entry)
    if (match[2]) {
      const column = withMoved(now, id, String(changes.estado), Number(changes.orden))
      const moved = new Map(column.map(task => [task.id, task]))
      now = now.map(task => moved.get(task.id) ?? task)
    } else now = now.map(task => (task.id === id ? { ...task, ...changes } : task))
  }
  return now
}
