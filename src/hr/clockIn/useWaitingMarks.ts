import type { AttendanceMarkKind } from '@/hr/model/attendance'
import { WRITE_KEY } from '@/offline/queue/mayWait'
import { isForm, type QueuedRequest } from '@/offline/queue/queuedRequest'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'

const kindOf = ({ data }: QueuedRequest) =>
  (isForm(data) ? data.__fd.find(([name]) => name === 'tipo')?.[1] : data.tipo) as AttendanceMarkKind

/** Marks that this device still has to send, but the one that is `underWay`; a refused one counts for nothing. */
export const useWaitingMarks = (underWay: string | undefined) =>
  useQueuedRequestsTo(route('mi-panel.mi-asistencia.marcar'))
    .filter(({ failure, headers }) => !failure?.refused && headers?.[WRITE_KEY] !== underWay)
    .map(entry => ({
      tipo: kindOf(entry),
      momento: entry.headers?.['X-Made-At'] ?? new Date(entry.timestamp).toISOString(),
    }))
