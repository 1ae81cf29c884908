import { useState } from 'react'
import type { ImageType, UploadReply } from '@/accounts/branding/BrandingImageUpload'
import { ImageUploadField } from '@/accounts/branding/ImageUploadField'
import { csrfToken } from '@/lib/csrf'
import { toDataUrl } from '@/lib/device/image'
import { toast } from '@/ui/toast'

type ThemeImageUploadProps = {
  label: string
  currentPath?: string | null
  type: ImageType
  onUploadSuccess: (path: string) => void
  description?: string
}

/** An image of the theme screen. */
export function ThemeImageUpload(props: ThemeImageUploadProps) {
  const { label, currentPath = null, type, onUploadSuccess, description } = props
  const [preview, setPreview] = useState(currentPath)
  const [busy, setBusy] = useState(false)

  const upload = async (image: File) => {
    setBusy(true)
    setPreview(await toDataUrl(image).catch(() => currentPath))
    const reply = await send(image, type).catch(() => undefined)
    if (reply?.success) {
      toast.success(reply.message)
      onUploadSuccess(reply.path ?? '')
    } else {
      toast.error('Error al subir la imagen')
    }
    setBusy(false)
  }
  return (
    <ImageUploadField
      label={label}
      preview={preview}
      currentPath={currentPath}
      accept="image/*,.ico"
      busy={busy}
      description={description}
      onChoose={file => void upload(file)}
    />
  )
}

async function send(image: File, type: ImageType): Promise<UploadReply> {
  const body = new FormData()
  body.append('image', image)
  body.append('type', type)
  const response = await fetch(route('admin.theme.upload'), {
    method: 'POST',
    headers: { 'X-CSRF-TOKEN': csrfToken(), Accept: 'application/json' },
    body,
  })
  return response.json()
}
