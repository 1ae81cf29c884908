import { useState } from 'react'
import { ImageUploadField } from '@/accounts/branding/ImageUploadField'
import { toDataUrl } from '@/lib/device/image'
import { type HttpReply, request } from '@/lib/http'

export type ImageType = 'logo' | 'logo_dark' | 'logo_login'
export type UploadReply = {
  success?: boolean
  path?: string
  message?: string
  errors?: { image?: string[] }
}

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
  const { label, currentPath = null, type, uploadRoute, onUploadSuccess, description } = props
  const [preview, setPreview] = useState(currentPath)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)

  const upload = async (image: File, input: HTMLInputElement) => {
    if (image.size > LIMIT) {
      setError('La imagen no debe superar los 10MB.')
      input.value = ''
      return
    }
    setError(null)
    setBusy(true)
    setPreview(await toDataUrl(image).catch(() => currentPath))
    const body = new FormData()
    body.append('image', image)
    body.append('type', type)
    const reply = await request<UploadReply>('POST', uploadRoute, { body }).catch(() => undefined)
    const complaint = complaintOf(reply)
    if (complaint) setPreview(currentPath)
    else onUploadSuccess(reply?.data.path ?? '')
    setError(complaint)
    setBusy(false)
    input.value = ''
  }
  return (
    <ImageUploadField
      label={label}
      preview={preview}
      currentPath={currentPath}
      accept="image/*,.ico,.svg"
      busy={busy}
      error={error}
      description={description && `${description} (máx. 10MB)`}
      onChoose={(file, input) => void upload(file, input)}
    />
  )
}

function complaintOf(reply: HttpReply<UploadReply> | undefined): string | null {
  if (!reply) return 'Error al subir (conexión)'
  const { ok, status, data } = reply
  if (ok && data.success) return null
  if (ok) return data.message || 'Error al subir la imagen'
  return data.errors?.image?.[0] || data.message || `Error al subir (${status})`
}
