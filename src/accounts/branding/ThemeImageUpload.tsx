import { useState } from 'react'
import type { ImageType, UploadReply } from '@/accounts/branding/BrandingImageUpload'
import { ImageNote } from '@/accounts/branding/ImageNote'
import { csrfToken } from '@/lib/csrf'
import { LogoField } from '@/shell/files/LogoField'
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
  const { label, currentPath, type, onUploadSuccess, description } = props
  const [chosen, setChosen] = useState<File | null>(null)
  const [busy, setBusy] = useState(false)

  const upload = async (image: File) => {
    setBusy(true)
    setChosen(image)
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
    <LogoField
      label={label}
      alt={label}
      value={chosen}
      stored={currentPath}
      accept="image/*,.ico"
      busy={busy}
      hint={<ImageNote text={description} path={currentPath} />}
      onChange={image => void upload(image)}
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
