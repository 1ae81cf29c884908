/*
 * Runs the incident exports and tells the user how each one goes. They share a path: a loading
 * toast opens, `requestWorkbook` asks the server, `saveWorkbook` turns the reply into a file, and
 * the toast gives way to the result. The compact export can also be handed to the server as a
 * background job, which answers with JSON instead of a file. Failures end in a toast and are not
 * thrown on to the caller.
 */
import { messageOf } from '@/lib/device/failure'
import { counted } from '@/lib/format'
import { HttpError } from '@/lib/http'
import { saveFile } from '@/lib/saveFile'
import type { CompactField } from '@/servicedesk/exports/compactFields'
import { isExpired, requestWorkbook, saveWorkbook, tellFailure } from '@/servicedesk/exports/workbookRequest'
import { toast } from '@/ui/toast'

/** Everything about the incidents. `marks`: they count as sent to the acquirer from now on. */
export async function exportFull(ids: number[], marks: boolean): Promise<boolean> {
  const count = ids.length
  // The id ties the later messages to this toast, so the result replaces the loading text instead
  // of appearing next to it.
  const id = toast.loading('Preparando exportación...', {
    description: `Exportando ${counted(count, 'incidente')}${marks ? ' y marcando como enviados' : ''}. Esto puede tomar unos minutos.`,
  })
  try {
    const file = await saveWorkbook(
      await requestWorkbook('exportar', ids, { marcar_enviado: marks }),
      'incidentes',
    )
    // Two whole sentences are needed because 'exportado' and 'marcado' both follow the number.
    tellSaved(
      id,
      file,
      count === 1
        ? `1 incidente exportado${marks ? ' y marcado como enviado a QPL' : ''}`
        : `${count} incidentes exportados${marks ? ' y marcados como enviados a QPL' : ''}`,
    )
    return true
  } catch (failure) {
    // Covers the request as well as the saving, since both are awaited inside the try.
    tellFailure(id, failure)
    return false
  }
}

/**
 * What sets the simple exports apart, by kind. `what` goes into the loading text, `result` into
 * the closing one with its article, and `file` is the name handed to `saveWorkbook`.
 */
const PLAIN = {
  serials: {
    route: 'exportar-series-retiradas',
    file: 'series_retiradas',
    loading: 'Preparando exportación de series retiradas...',
    what: 'series retiradas',
    done: '✅ Exportación de series retiradas completada',
    result: 'las series retiradas',
    failed: 'Error al exportar series retiradas',
  },
  visits: {
    route: 'exportar-terreno',
    file: 'exportacion_terreno',
    loading: 'Preparando exportación de terreno...',
    what: 'datos de terreno',
    done: '✅ Exportación de terreno completada',
    result: 'los datos de terreno',
    failed: 'Error al exportar datos de terreno',
  },
}

/** The terminals that were taken back, or what happened at the merchants. */
export async function exportPlain(kind: keyof typeof PLAIN, ids: number[]): Promise<void> {
  const { route, file, loading, what, done, result, failed } = PLAIN[kind]
  // Ends in a full stop because it closes both descriptions.
  const of = `de ${counted(ids.length, 'incidente')}.`
  const id = toast.loading(loading, { description: `Exportando ${what} ${of}` })
  try {
    await saveWorkbook(
      await requestWorkbook(route, ids, {}, 'application/octet-stream, application/json'),
      file,
    )
    // Here the loading toast is dismissed and a new one opened, unlike the other exports, which
    // reuse the id.
    toast.dismiss(id)
    toast.success(done, { description: `Se exportaron ${result} ${of}` })
  } catch (failure) {
    // An expired request goes to the shared message, except for status 419, which is told below
    // like any other failure of this export.
    if (isExpired(failure) && (failure as HttpError).status !== 419) return tellFailure(id, failure)
    toast.dismiss(id)
    toast.error(failed, { description: plainReason(failure) })
  }
}

function plainReason(failure: unknown): string {
  // Whatever isn't an HTTP reply, such as a failure while saving, has no status or body to read
  // and gets its text from `messageOf`.
  if (!(failure instanceof HttpError)) return messageOf(failure, 'Ocurrió un error al generar la exportación')
  const { error } = (failure.data ?? {}) as { error?: string }
  // `||` also passes over an empty text, so a status of 500 without a reason reads 'Error HTTP:
  // 500'.
  return error || `Error HTTP: ${failure.status}`
}

/** Beyond so many incidents the server takes its time, and announces the file when it is ready. */
const AT_ONCE = 1000

/** Only the chosen columns. */
export async function exportCompact(ids: number[], campos: CompactField[]): Promise<void> {
  const count = ids.length
  // Exactly 1000 incidents still come at once; 1001 go to the background.
  const isLater = count > AT_ONCE
  const id = toast.loading(
    isLater ? 'Iniciando exportación en background...' : 'Preparando exportación compacta...',
    {
      description: `${isLater ? 'Procesando' : 'Exportando'} ${counted(count, 'incidente')} con ${counted(campos.length, 'campo')}.`,
    },
  )
  try {
    const more = { campos, async: isLater }
    const reply = await requestWorkbook(
      'exportar-compacto',
      ids,
      more,
      isLater ? 'application/json' : undefined,
    )
    // The reply decides, not `isLater`: a small export can be answered with JSON too. Without the
    // header this is undefined, and the reply is treated as a workbook.
    const isJson = reply.headers.get('Content-Type')?.includes('application/json')
    // Returning here matters because a response body can be read only once, and `json()` uses it
    // up. A 419 skips this branch even as JSON and goes on to `saveWorkbook`.
    if (isJson && reply.status !== 419) return tellAnswer(id, reply.ok, await reply.json())
    const file = await saveWorkbook(reply, 'incidentes_compacto')
    tellSaved(id, file, `${counted(count, 'incidente exportado', 'incidentes exportados')} correctamente`)
  } catch (failure) {
    tellFailure(id, failure)
  }
}

/**
 * All optional, since the JSON is taken as it comes and not checked against this type.
 */
type Answer = { async?: boolean; success?: boolean; message?: string; error?: string }

function tellAnswer(id: string | number, ok: boolean, answer: Answer): void {
  const { async: isLater, success, message, error } = answer
  if (isLater && success) {
    // Takes over the loading toast through its id. The one after it has no id, so it stands as a
    // second message with its own duration.
    toast.success('Exportación iniciada en background', { id, description: message, duration: 8000 })
    toast.info('📬 Recibirás una notificación cuando esté lista', {
      description: 'Puedes continuar trabajando mientras se genera el archivo.',
      duration: 5000,
    })
    return
  }
  // Either text marks a refusal, even with a good status. 'Respuesta inesperada' is left for a
  // good reply without any text that didn't start a background job, such as `{ success: true }`
  // alone.
  const isRefusal = error || message || !ok
  toast.error(isRefusal ? 'Error al exportar' : 'Respuesta inesperada', {
    id,
    description: isRefusal
      ? error || message || 'Error desconocido'
      : 'El servidor devolvió una respuesta no esperada',
  })
}

/**
 * Replaces the loading toast and holds on to the file while it is shown, so 'Descargar' saves it
 * again without asking the server.
 */
function tellSaved(id: string | number, file: File, description: string): void {
  toast.success('Exportación completada', {
    id,
    description,
    duration: 10_000,
    action: { label: 'Descargar', onClick: () => saveFile(file, file.name) },
  })
}
