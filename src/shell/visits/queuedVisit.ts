import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import type { Step, VisitedRecord } from '@/shell/visits/visitedRecord'

type QueuedStep = { step: Step; request: QueuedRequest }

/** The steps of one record that wait on this device, in the order in which they were made. */
export function stepsOf({ steps }: VisitedRecord, queue: QueuedRequest[]): QueuedStep[] {
  const known = new Map(Object.entries(steps).map(([step, address]) => [pathOf(address), step as Step]))
  return queue.flatMap(request => {
    const step = known.get(pathOf(request.url))
    return step ? { step, request } : []
  })
}

const pathOf = (address: string) => new URL(address, location.href).pathname

/** Whole, as the queue holds them. */
export const addressesOf = ({ steps }: VisitedRecord): string[] =>
  Object.values(steps).map(address => new URL(address, location.href).href)

export type QueuedVisit = {
  /** How far the record has come once everything here is sent. */
  reached?: 'take' | 'arrive'
  /** A step before the closing that the server refused, and that has to be made again. */
  refused?: QueuedRequest
  /** A closing that waits, or that the server refused. */
  closing?: QueuedRequest
}

/** How far a visit has come on this device, beyond what the server knows. */
export function queuedVisit(record: VisitedRecord, queue: QueuedRequest[]): QueuedVisit {
  const steps = stepsOf(record, queue)
  const reached = steps.flatMap(({ step, request }) =>
    step === 'close' || request.failure?.refused ? [] : [step],
  )
  return {
    reached: reached.at(-1),
    refused: steps.find(({ step, request }) => step !== 'close' && request.failure?.refused)?.request,
    closing: steps.findLast(({ step }) => step === 'close')?.request,
  }
}
