import { messageOf } from '@/lib/device/failure'
import { fetchWithRetry, HttpError } from '@/lib/http'
import { datedName, saveReply } from '@/lib/saveFile'
import { toast } from '@/ui/toast'

const WORKBOOK = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** Asks for a workbook about these incidents: `exportar`, `exportar-terreno`, … */
export const requestWorkbook = (
  name: string,
  ids: number[],
  more: object = {},
  accept = `${WORKBOOK}, application/json`,
): Promise<Response> =>
  fetchWithRetry(route(`qpl.incidentes.bulk.${name}`), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Accept: accept },
    body: JSON.stringify({ incidente_ids_json: JSON.stringify(ids), ...more }),
  })

/** Saves the workbook of an answer and hands it back. Where none came, it fails with the server's own words. */
export async function saveWorkbook(reply: Response, name: string): Promise<File> {
  try {
    return await saveReply(reply, datedName(name, 'xlsx'))
  } catch (failure) {
    if (!(failure instanceof HttpError)) throw failure
    const { status, data } = failure
    throw new HttpError(status, data, reasonIn(data) || reply.statusText || 'Error desconocido')
  }
}

function reasonIn(data: unknown): string | undefined {
  // A page of HTML is nothing to read.
  if (typeof data === 'string') return /^\s*</.test(data) ? undefined : data.trim()
  const { error, message } = (data ?? {}) as { error?: string; message?: string }
  return error || message
}

/** A session that has ended may also answer with its sign-in page, and call that a success. */
export const isExpired = (failure: unknown): boolean =>
  failure instanceof HttpError &&
  (failure.status === 419 || (failure.status < 400 && typeof failure.data === 'string'))

/** In the place of the toast that said that the file is on its way. */
export function tellFailure(id: string | number, failure: unknown): void {
  if (isExpired(failure)) {
    toast.error('Sesión expirada', {
      id,
      description: 'Tu sesión ha expirado. Por favor recarga la página.',
      duration: 15_000,
      action: { label: 'Recargar', onClick: () => location.reload() },
    })
    return
  }
  const isBroken = failure instanceof HttpError && failure.status >= 500
  toast.error(isBroken ? 'Error del servidor' : 'Error al exportar', {
    id,
    description: messageOf(failure, 'Error desconocido'),
  })
}
