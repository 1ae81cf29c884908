import type { Picture, ReadReply, ReadRequest } from '@/lib/device/barcode/codeReader.worker'

const IDLE_MS = 30_000

let worker: Worker | undefined
let idle: ReturnType<typeof setTimeout> | undefined
let lastId = 0
const waiting = new Map<number, (codes: string[]) => void>()

/** Ahead of the first picture, which would load it too. */
export function loadCodeReader(): Worker {
  clearTimeout(idle)
  idle = setTimeout(stopWorker, IDLE_MS)
  worker ??= startWorker()
  return worker
}

/** The texts of all codes in a frame, or in a JPEG or PNG file. The reader leaves after a while without any. */
export function readCodes(picture: Picture): Promise<string[]> {
  const reader = loadCodeReader()
  clearTimeout(idle)
  const request: ReadRequest = { id: ++lastId, picture }
  reader.postMessage(request, picture instanceof Blob ? [] : [picture.data.buffer])
  return new Promise(resolve => waiting.set(request.id, resolve))
}

function startWorker(): Worker {
  const started = new Worker(new URL('./codeReader.worker.ts', import.meta.url), { type: 'module' })
  started.addEventListener('message', ({ data: { id, codes } }: MessageEvent<ReadReply>) => {
    waiting.get(id)?.(codes)
    waiting.delete(id)
    if (waiting.size === 0) idle = setTimeout(stopWorker, IDLE_MS)
  })
  started.addEventListener('error', stopWorker)
  return started
}

/** Its memory grows with the largest picture and only comes back with its end. */
function stopWorker() {
  worker?.terminate()
  worker = undefined
  for (const answer of waiting.values()) answer([])
  waiting.clear()
}
