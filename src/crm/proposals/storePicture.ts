/*
 * Uploads one picture as form data and resolves to the location that the server answers with, or
 * throws without one.
 */
import { call } from '@/lib/http'

export async function storePicture(picture: File): Promise<string> {
  const body = new FormData()
  body.append('file', picture, picture.name)
  const { location } = await call<{ location?: string }>('POST', route('crm.propuestas.upload-image'), {
    body,
  })
  if (!location) throw new Error('The server gave the picture no address.')
  return location
}
