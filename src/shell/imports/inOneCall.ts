import { call, HttpError } from '@/lib/http'
import type { ImportJob, ImportRun } from '@/shell/imports/importRuns'

const LIMIT_MS = 300_000

/** For files that one request deals with. `read` makes counts and refused rows of the server's reply. */
export const inOneCall =
  <Reply>(
    url: string,
    read: (reply: Reply) => Partial<Pick<ImportRun, 'counts' | 'refused'>>,
    fields: Record<string, string> = {},
  ): ImportJob =>
  async (file, tell) => {
    const body = new FormData()
    body.append('archivo', file)
    for (const [name, value] of Object.entries(fields)) body.append(name, value)
    const onUploadProgress = (share: number) =>
      tell({ uploaded: share * 100, phase: share < 1 ? 'uploading' : 'processing' })
    try {
      tell(read(await call<Reply>('POST', url, { body, timeout: LIMIT_MS, onUploadProgress })))
    } catch (failure) {
      throw new Error(complaintOf(failure))
    }
  }

function complaintOf(failure: unknown): string {
  if (failure instanceof HttpError) {
    const { errors } = (failure.data ?? {}) as { errors?: Record<string, string | string[]> }
    const texts = Object.values(errors ?? {}).flat()
    if (texts.length) return texts.join(', ')
    return failure.message.startsWith('HTTP ')
      ? 'Error al procesar el archivo. Verifique el formato.'
      : failure.message
  }
  return (failure as Error).name === 'TimeoutError'
    ? 'Tiempo de espera agotado. El archivo puede ser muy grande o el servidor está ocupado.'
    : 'Error de conexión. Verifique su conexión a internet.'
}
