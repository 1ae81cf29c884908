/*
 * Sends a chosen image to the given route as soon as it is picked and hands the resulting path to
 * the caller, which decides where to keep it. The picked file, the busy flag and the error live
 * here, while the stored path comes from outside. The reply passes through complaintOf, whose null
 * means success.
 */
import { useState } from 'react'
import { ImageNote } from '@/accounts/branding/ImageNote'
import { type HttpReply, request } from '@/lib/http'
import { LogoField } from '@/shell/files/LogoField'

export type ImageType = 'logo' | 'logo_dark' | 'logo_login'
export type UploadReply = {
  success?: boolean
  path?: string
  message?: string
  errors?: { image?: string[] }
}

/**
 * In bytes, 10,485,760. The check uses "greater than", so a file of exactly this size is still
 * sent.
 */
const LIMIT = 10 * 1024 * 1024

type BrandingImageUploadProps = {
  label: string
  currentPath?: string | null
  type: ImageType
  uploadRoute: string
  onUploadSuccess: (path: string) => void
  description?: string
}

/** An image of a company's branding: uploaded at once, in use once the form is saved. */
export function BrandingImageUpload(props: BrandingImageUploadProps) {
  const { label, currentPath, type, uploadRoute, onUploadSuccess, description } = props
  const [chosen, setChosen] = useState<File | null>(null)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)

  const upload = async (image: File) => {
    // Stops before the other state changes, so an earlier picture stays as it was.
    if (image.size > LIMIT) return setError('La imagen no debe superar los 10MB.')
    setError(null)
    setBusy(true)
    setChosen(image)
    const body = new FormData()
    body.append('image', image)
    body.append('type', type)
    // A rejected request becomes undefined, which complaintOf reports as a connection error, so
    // the lines below still run and busy is lowered.
    const reply = await request<UploadReply>('POST', uploadRoute, { body }).catch(() => undefined)
    const complaint = complaintOf(reply)
    // A refused image is dropped, leaving the stored path as the only picture given to the field.
    if (complaint) setChosen(null)
    else onUploadSuccess(reply?.data.path ?? '')
    setError(complaint)
    setBusy(false)
  }
  return (
    <LogoField
      label={label}
      alt={label}
      value={chosen}
      stored={currentPath}
      accept="image/*,.ico,.svg"
      busy={busy}
      error={error}
      hint={<ImageNote text={description && `${description} (máx. 10MB)`} path={currentPath} />}
      onChange={image => void upload(image)}
    />
  )
}

/**
 * Goes from the most specific reason to the least. A 422 with errors.image gives its first entry,
 * a 507 with only a message gives that message, and a 500 with neither gives "Error al subir
 * (500)". A successful status alone isn't enough: success must be true as well.
 */
function complaintOf(reply: HttpReply<UploadReply> | undefined): string | null {
  if (!reply) return 'Error al subir (conexión)'
  const { ok, status, data } = reply
  if (ok && data.success) return null
  if (ok) return data.message || 'Error al subir la imagen'
  return data.errors?.image?.[0] || data.message || `Error al subir (${status})`
}
