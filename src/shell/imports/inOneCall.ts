import { fieldErrors } from '@/lib/fieldErrors'
import { call, HttpError } from '@/lib/http'
import { keyOfTries } from '@/shell/forms/keyOfTries'
import { CUT_OFF, type ImportJob, type ImportRun } from '@/shell/imports/importRuns'

const LIMIT_MS = 300_000
const TOO_LATE = 'Tiempo de espera agotado. El archivo puede ser muy grande o el servidor está ocupado.'

/** Nobody knows whether the server has done it. */
export const isUnanswered = ({ complaint }: ImportRun) => complaint === TOO_LATE || complaint === CUT_OFF

/** For files that one request deals with. `read` makes counts and refused rows of the server's reply. */
export const inOneCall =
  <Reply>(
    url: string,
    read: (reply: Reply) => Partial<Pick<ImportRun, 'counts' | 'refused' | 'report'>>,
    fields: Record<string, string> = {},
  ): ImportJob =>
  async (file, tell) => {
    const body = new FormData()
    body.append('archivo', file)
    for (const [name, value] of Object.entries(fields)) body.append(name, value)
    const onUploadProgress = (share: number) =>
      tell({ uploaded: share * 100, phase: share < 1 ? 'uploading' : 'processing' })
    // The same file, sent again after a lost answer, gets the first one: nothing in it is made twice.
    const { headers, end } = keyOfTries({ method: 'POST', url, data: body })
    try {
      const reply = await call<Reply>('POST', url, { body, headers, timeout: LIMIT_MS, onUploadProgress })
      end({ kind: 'recorded' })
      tell(read(reply))
    } catch (failure) {
      if (failure instanceof HttpError && failure.status < 500) end({ kind: 'refused' })
      throw new Error(complaintOf(failure), { cause: failure })
    }
  }

function complaintOf(failure: unknown): string {
  if (!(failure instanceof HttpError)) return (failure as Error).name === 'TimeoutError' ? TOO_LATE : CUT_OFF
  const { error, message, errors } = (failure.data ?? {}) as Refusal
  const texts = Object.values(fieldErrors(errors))
  return error || message || texts.join(', ') || 'Error al procesar el archivo. Verifique el formato.'
}

type Refusal = { error?: string; message?: string; errors?: unknown }
