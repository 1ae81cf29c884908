import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'

/** What can be decided about a task now. A decision that waits on this device isn't offered a second time. */
export function taskSteps({ id, estado }: Pick<FieldTaskRecord, 'id' | 'estado'>, queue: QueuedRequest[]) {
  const waits = (name: string) => {
    const { pathname } = new URL(route(name, id), location.href)
    return queue.some(({ url, failure }) => !failure?.refused && new URL(url).pathname === pathname)
  }
  const isCancelled = waits('qpl.terreno.tickets.cancelar')
  const isAssigned = waits('qpl.terreno.tickets.asignar')
  return {
    canAssign: estado === 'pendiente' && !isCancelled && !isAssigned,
    canCancel: ['pendiente', 'asignado'].includes(estado) && !isCancelled,
    isWaiting: isCancelled || isAssigned,
  }
}
