import type { Verdict } from '@/offline/queue/judge'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'

/** Nobody sees the page that the server answered with, so its messages have to be told. */
export type SentBeside = { request: QueuedRequest; outcome: Verdict }

let hear: ((sent: SentBeside) => void) | undefined
const untold: SentBeside[] = []

/** Calls back for each request that was answered while its person was at something else, also before this call. */
export function whenSentBeside(listener: (sent: SentBeside) => void): void {
  hear = listener
  for (const sent of untold.splice(0)) listener(sent)
}

export function tellSentBeside(sent: SentBeside): void {
  if (hear) hear(sent)
  else untold.push(sent)
}
