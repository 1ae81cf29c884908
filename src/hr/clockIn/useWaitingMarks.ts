import type { AttendanceMarkKind } from '@/hr/model/attendance'
import { WRITE_KEY } from '@/offline/queue/mayWait'
import { isForm, type QueuedRequest } from '@/offline/queue/queuedRequest'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'

const kindOf = ({ data }: Pick<QueuedRequest, 'data'>) =>
  (isForm(data) ? data.__fd.find(([name]) => name === 'tipo')?.[1] : data.tipo) as AttendanceMarkKind

/**
 * Marks that this device still has to send, but the one that is `underWay`; a refused one counts for nothing. `isUnsure`:
 * it went out and no answer came, so only its person sends it again.
 */
export const useWaitingMarks = (underWay: string | undefined) =>
  useQueuedRequestsTo(route('mi-panel.mi-asistencia.marcar'))
    .filter(
      ({ failure, hasLeft, headers }) => (!failure?.refused || hasLeft) && headers?.[WRITE_KEY] !== underWay,
    )
    .map(({ id, failure, headers, timestamp, ...entry }) => ({
      id,
      tipo: kindOf(entry),
      momento: headers?.['X-Made-At'] ?? new Date(timestamp).toISOString(),
      isUnsure: Boolean(failure?.refused),
    }))
