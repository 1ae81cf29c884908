import type { AttendanceMarkKind } from '@/hr/model/attendance'
import { isForm, type QueuedRequest } from '@/offline/queue/queuedRequest'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'

const kindOf = ({ data }: QueuedRequest) =>
  (isForm(data) ? data.__fd.find(([name]) => name === 'tipo')?.[1] : data.tipo) as AttendanceMarkKind

/** Marks that this device still has to send; a refused one counts for nothing. */
export const useWaitingMarks = () =>
  useQueuedRequestsTo(route('mi-panel.mi-asistencia.marcar'))
    .filter(({ failure }) => !failure?.refused)
    .map(entry => ({ tipo: kindOf(entry), momento: new Date(entry.timestamp).toISOString() }))
