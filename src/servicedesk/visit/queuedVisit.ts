import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { type Step, stepAddresses, type VisitedRecord } from '@/servicedesk/visit/visitedRecord'

type QueuedStep = { step: Step; request: QueuedRequest }

/** The steps of one record that wait on this device, in the order in which they were made. */
export function stepsOf(record: VisitedRecord, queue: QueuedRequest[]): QueuedStep[] {
  const steps = new Map(stepAddresses(record).map(([step, address]) => [pathOf(address), step]))
  return queue.flatMap(request => {
    const step = steps.get(pathOf(request.url))
    return step ? { step, request } : []
  })
}

const pathOf = (address: string) => new URL(address, location.href).pathname

export type QueuedVisit = {
  /** What the record's state will be once the take or the arrival is sent. */
  state?: 'en_ruta' | 'en_sitio'
  /** A closing that waits, or that the server refused. */
  closing?: QueuedRequest
}

/** How far a visit has come on this device, beyond what the server knows. */
export function queuedVisit(record: VisitedRecord, queue: QueuedRequest[]): QueuedVisit {
  const steps = stepsOf(record, queue)
  const last = steps.findLast(({ step, request }) => step !== 'close' && !request.failure?.refused)
  return {
    state: last && (last.step === 'take' ? 'en_ruta' : 'en_sitio'),
    closing: steps.findLast(({ step }) => step === 'close')?.request,
  }
}
