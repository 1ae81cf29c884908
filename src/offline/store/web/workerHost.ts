/*
 * Turns method calls into numbered messages to a dedicated worker and settles a call's promise
 * when an answer with the same number comes back. Answers, worker errors and termination share one
 * map of waiting calls and take out of it whatever they settle. Messages that carry an event
 * belong to no call and go to the `report` callback.
 */
import { DatabaseTaken } from './databaseTaken'
import type { DatabaseHost, HostAnswer, HostCall } from './host'
import type { ImageEvent } from './imageDatabase'

type Waiting = { resolve: (result: never) => void; reject: (error: Error) => void }

const NO_ANSWER = 'La base de datos local no responde'

/** The database in a worker of its own. Calls reach it in the order in which they are made. */
export function startWorkerHost(report: (event: ImageEvent) => void): DatabaseHost {
  const worker = new Worker(new URL('./database.worker.ts', import.meta.url), { type: 'module' })
  const waiting = new Map<number, Waiting>()
  let calls = 0

  worker.onmessage = ({ data }: MessageEvent<HostAnswer | { event: ImageEvent }>) => {
    if ('event' in data) return report(data.event)
    // An answer that comes after an error has cleared the map finds no caller and is dropped.
    const caller = waiting.get(data.id)
    waiting.delete(data.id)
    if ('failure' in data)
      caller?.reject(Object.assign(new Error(data.failure.message), { name: data.failure.name }))
    else caller?.resolve(data.result as never)
  }

  worker.onerror = event => {
    event.preventDefault()
    // The error event names no call, so all that wait are rejected.
    for (const { reject } of waiting.values()) reject(new Error(event.message || NO_ANSWER))
    waiting.clear()
  }

  const call =
    (method: HostCall['method']) =>
    (...args: unknown[]) =>
      new Promise<never>((resolve, reject) => {
        const id = ++calls
        waiting.set(id, { resolve, reject })
        worker.postMessage({ id, method, args } satisfies HostCall)
      })

  return {
    open: call('open'),
    execute: call('execute'),
    executeTransaction: call('executeTransaction'),
    executeSchema: call('executeSchema'),
    fetchRows: call('fetchRows'),
    writeSomeRows: call('writeSomeRows'),
    exportImage: call('exportImage'),
    importImage: call('importImage'),
    clear: call('clear'),
    save: call('save'),
    close: call('close'),
    discard: call('discard'),
    terminate: () => {
      worker.terminate()
      // A terminated worker answers nothing more: without this its callers would wait forever.
      for (const { reject } of waiting.values()) reject(new DatabaseTaken())
      waiting.clear()
    },
  }
}
