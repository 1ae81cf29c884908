/*
 * Runs the one `ImageDatabase` in a worker: a message names a method, and its result or failure
 * goes back under the same id. What the database reports by itself goes out as an event without
 * one.
 */
import type { HostAnswer, HostCall } from './host'
import { ImageDatabase } from './imageDatabase'
import { loadSqlite } from './sqlite'

const scope = self as unknown as {
  onmessage: ((message: MessageEvent<HostCall>) => void) | null
  postMessage(message: unknown): void
}

const database = new ImageDatabase(loadSqlite, event => scope.postMessage({ event }))

scope.onmessage = async ({ data: { id, method, args } }) => {
  scope.postMessage(await answer(id, () => (database[method] as (...args: unknown[]) => unknown)(...args)))
}

async function answer(id: number, work: () => unknown): Promise<HostAnswer> {
  try {
    return { id, result: await work() }
  } catch (error) {
    // `isTaken` goes by the name, so it has to cross over too.
    const { name, message } = error instanceof Error ? error : new Error(String(error))
    return { id, failure: { name, message } }
  }
}
