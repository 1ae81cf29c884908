import { messageOf } from '@/lib/device/failure'
import { phoneShell } from '@/lib/device/shell'
import { HttpError, serverMessage } from '@/lib/http'
import { toast } from '@/ui/toast'

/** `mis_series_2025-03-08.csv`. The day is London's, as in the names that the server gives. */
export const datedName = (name: string, extension: string) =>
  `${name}_${new Date().toISOString().slice(0, 10)}.${extension}`

/** Slow phones start a download late, and without the address there is nothing left to load. */
const RELEASE_MS = 60_000

/** Gives a file that was made here to the person: a download, or in the phone application its share sheet. */
export function saveFile(content: Blob | string, name: string): void {
  const blob =
    typeof content === 'string' ? new Blob([content], { type: 'text/plain;charset=utf-8' }) : content
  const shell = phoneShell()
  if (shell) {
    shell
      .shareFile(new File([blob], name, { type: blob.type }))
      .catch(failure => toast.error(messageOf(failure, 'No se pudo guardar el archivo')))
    return
  }
  const link = document.createElement('a')
  link.href = URL.createObjectURL(blob)
  link.download = name
  document.body.append(link)
  link.click()
  link.remove()
  setTimeout(() => URL.revokeObjectURL(link.href), RELEASE_MS)
}

/**
 * Saves the file that a server answered with, under the given name or else the server's, and hands it back for a
 * second save. An answer that is no file fails with the server's own words:
 * `await saveReply(await fetchWithRetry(url, …), datedName('incidentes', 'xlsx'))`.
 */
export async function saveReply(reply: Response, name?: string): Promise<File> {
  const type = reply.headers.get('Content-Type') ?? ''
  if (!reply.ok || /json|html/.test(type)) {
    const text = await reply.text()
    const data = jsonOf(text)
    throw new HttpError(reply.status, data ?? text, serverMessage(data) ?? `HTTP ${reply.status}`)
  }
  const fileName = name ?? nameIn(reply.headers.get('Content-Disposition')) ?? 'archivo'
  const file = new File([await reply.blob()], fileName, { type })
  saveFile(file, fileName)
  return file
}

function jsonOf(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

function nameIn(disposition: string | null): string | undefined {
  const encoded = /filename\*=(?:UTF-8'[^']*')?([^;]+)/i.exec(disposition ?? '')?.[1]
  const plain = /filename="?([^";]+)/i.exec(disposition ?? '')?.[1]
  try {
    return encoded ? decodeURIComponent(encoded.trim()) : plain?.trim()
  } catch {
    return plain?.trim()
  }
}
