/*
 * Uploads an image for the theme screen as soon as it is chosen and passes the stored path to the
 * caller. It always posts to the admin theme route and sends the request through writeJson, with a
 * toast to confirm success. The component keeps just the picked file and the busy flag, no error
 * text.
 */
import { useState } from 'react'
import type { ImageType, UploadReply } from '@/accounts/branding/BrandingImageUpload'
import { ImageNote } from '@/accounts/branding/ImageNote'
import { LogoField } from '@/shell/files/LogoField'
import { writeJson } from '@/shell/forms/write'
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
    // Set before the request, so the field has the new picture while the upload runs.
    setChosen(image)
    const body = new FormData()
    body.append('image', image)
    body.append('type', type)
    const outcome = await writeJson<UploadReply>('POST', route('admin.theme.upload'), body, {
      failed: 'Error al subir la imagen',
    })
    // Any other outcome takes the picked file back, and the caller's path stays untouched.
    if (outcome.kind === 'recorded') {
      toast.success(outcome.data.message)
      onUploadSuccess(outcome.data.path ?? '')
    } else setChosen(null)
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
