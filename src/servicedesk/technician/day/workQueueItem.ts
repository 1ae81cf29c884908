import type { WorkListRow } from '@/servicedesk/technician/workListRow'

/** An entry of the technician's day; its record may be gone. */
export type WorkQueueItem = {
  jornada_id: number
  data?: (WorkListRow & { cerrado: boolean }) | null
}
