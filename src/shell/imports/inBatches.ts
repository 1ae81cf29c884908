import { router } from '@inertiajs/react'
import { type HttpReply, request } from '@/lib/http'
import { hasUnsavedInput } from '@/offline/queue/unsavedInput'
import type { ImportJob } from '@/shell/imports/importRuns'
import { toast } from '@/ui/toast'

type Uploaded = { importacion: { id: number; total_registros: number } }
type Batch = { progress: number; stats?: Record<string, number>; processed: number; completed?: boolean }

type BatchRoutes = {
  /** Takes the file as `archivo` and answers with the import. */
  upload: string
  /** Works through the next rows of an import. */
  batch: (id: number) => string
  /** What the import did, opened once it is complete. */
  result: (id: number) => string
}

const SIZE = 50
const PAUSE_MS = 100
const RESULT_MS = 1500

/**
 * For files that are too long for one request: uploaded once, then worked through 50 rows at a time, always from where
 * the server says it is.
 */
export const inBatches =
  ({ upload, batch, result }: BatchRoutes): ImportJob =>
  async (file, tell) => {
    const page = location.pathname
    const body = new FormData()
    body.append('archivo', file)
    const { importacion } = read<Uploaded>(
      await request('POST', upload, { body, onUploadProgress: share => tell({ uploaded: share * 100 }) }),
      'Error del servidor. Por favor intenta de nuevo o contacta soporte.',
      'Error al subir archivo',
    )
    tell({ uploaded: 100, phase: 'processing' })
    try {
      await workThrough(importacion, batch(importacion.id), tell)
    } catch (failure) {
      throw new Error(`Error en chunk: ${failure instanceof Error ? failure.message : failure}`)
    }
    setTimeout(() => showResult(result(importacion.id), page), RESULT_MS)
  }

async function workThrough(
  { total_registros }: Uploaded['importacion'],
  url: string,
  tell: Parameters<ImportJob>[1],
): Promise<void> {
  let start = 0
  while (start < total_registros) {
    const { progress, stats, processed, completed } = read<Batch>(
      await request('POST', url, { body: { chunk_start: start, chunk_size: SIZE } }),
      'Error del servidor al procesar chunk. Por favor intenta de nuevo.',
      'Error al procesar chunk',
    )
    tell({ processed: progress, ...(stats && { counts: stats }) })
    if (completed) return
    // Neither an old number nor none at all leads on.
    if (!(processed > start)) throw new Error('El servidor no avanza con el archivo.')
    start = processed
    await new Promise(resolve => setTimeout(resolve, PAUSE_MS))
  }
}

function read<Data>({ ok, data, headers }: HttpReply, notJson: string, refused: string): Data {
  if (!headers.get('Content-Type')?.includes('application/json')) throw new Error(notJson)
  if (!ok) {
    const { error, message } = data as { error?: string; message?: string }
    throw new Error(error || message || refused)
  }
  return data as Data
}

/** Whoever went on to another page stays there, and keeps what is typed. */
function showResult(address: string, startedOn: string): void {
  const show = () => router.visit(address)
  if (location.pathname === startedOn && !hasUnsavedInput()) show()
  else
    toast.success('Importación completada', {
      duration: Number.POSITIVE_INFINITY,
      action: { label: 'Ver detalles', onClick: show },
    })
}
