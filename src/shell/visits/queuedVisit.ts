import { WRITE_KEY } from '@/offline/queue/mayWait'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import type { Step, VisitedRecord } from '@/shell/visits/visitedRecord'

export type QueuedStep = { step: Step; request: QueuedRequest }

/** By their keys: steps that lie on this device in case their page is lost, while it still gathers what belongs to them. */
export const held = new Set<string | undefined>()

/** The steps of one record that wait on this device, in the order in which they were made. */
export function stepsOf({ steps }: VisitedRecord, queue: QueuedRequest[]): QueuedStep[] {
  const known = new Map(Object.entries(steps).map(([step, address]) => [pathOf(address), step as Step]))
  return queue.flatMap(request => {
    const step = known.get(pathOf(request.url))
    return step && !held.has(request.headers?.[WRITE_KEY]) ? { step, request } : []
  })
}

const pathOf = (address: string) => new URL(address, location.href).pathname

/** Whole, as the queue holds them. */
export const addressesOf = ({ steps }: VisitedRecord): string[] =>
  Object.values(steps).map(address => new URL(address, location.href).href)

export type QueuedVisit = {
  /** How far the record has come once everything here is sent. */
  reached?: 'take' | 'arrive'
  /** A step before the closing that the server refused, or of which nobody knows whether it arrived. */
  refused?: QueuedStep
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
    refused: steps.find(({ step, request }) => step !== 'close' && request.failure?.refused),
    closing: steps.findLast(({ step }) => step === 'close')?.request,
  }
}
