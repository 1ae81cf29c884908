import { setTimeout as wait } from 'node:timers/promises'
import { parentPort } from 'node:worker_threads'
import { readSheet } from './readSheet'
import type { End, Part, Task } from './tasks'
import { writeBook } from './writeBook'

const AT_ONCE = 500

/** Runs in a thread of its own. What a file may hold is judged here too: unpacking it is the long part. */
parentPort!.on('message', async (task: Task) => {
  try {
    if ('write' in task) send({ file: writeBook(task.write) })
    else await read(task)
    send({ ended: true })
  } catch (error) {
    send({ ended: true, failure: error instanceof Error ? error.message : String(error) })
  }
})

async function read({ read: file, ...bounds }: Extract<Task, { read: ArrayBuffer }>) {
  const { columns, rows } = await readSheet(file, bounds)
  send({ columns })
  for (let at = 0; at < rows.length; at += AT_ONCE) {
    send({ rows: rows.slice(at, at + AT_ONCE) })
    // What arrives together is taken over without a pause.
    await wait(1)
  }
}

const send = (message: Part | End) => parentPort!.postMessage(message)
