import { call } from '@/lib/http'
import type { UploadedPhotoEntry, UploadReply } from '@/shell/files/shelf/photoShelf'

export type PhotoKind = 'serie' | 'retiro' | 'sin_exito' | 'espera'

/** Weak connections take their time, and some never end. */
const PATIENCE_MS = 60_000

/** The photo's key goes along: after a lost answer the server gives the same path again. */
export function subirFoto(
  address: string,
  fields: Record<string, string | File>,
  { key }: Pick<UploadedPhotoEntry, 'key'>,
): Promise<UploadReply> {
  const body = new FormData()
  for (const [name, value] of Object.entries(fields)) body.append(name, value)
  return call('POST', address, { body, headers: { 'Idempotency-Key': key }, timeout: PATIENCE_MS })
}

export const subirFotoCierre = (foto: File, tipo: PhotoKind, photo: Pick<UploadedPhotoEntry, 'key'>) =>
  subirFoto(route('qpl.mi-panel.upload-foto-cierre'), { tipo, foto }, photo)

/** Whether it worked changes nothing for the visit. */
export function eliminarFotoSubida(path: string): void {
  call('POST', route('qpl.mi-panel.delete-foto-retiro'), { body: { path } }).catch(() => undefined)
}
