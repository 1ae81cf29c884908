import { Camera, LoaderCircle } from 'lucide-react'
import { chooseImages } from '@/lib/device/chooseImages'
import { Button } from '@/ui/Button'

type TakePhotoProps = {
  text: string
  /** What the photo is of, where the text alone doesn't say it. */
  label?: string
  busy: boolean
  multiple?: boolean
  onPick: (files: File[]) => void
  className?: string
}

/** Opens the camera at the back, or the pictures of the device. */
export function TakePhoto({ text, label, busy, multiple, onPick, className }: TakePhotoProps) {
  return (
    <Button
      variant="outline"
      className={className}
      disabled={busy}
      aria-label={label && `${text}: ${label}`}
      onClick={async () => onPick(await chooseImages({ multiple, camera: true }))}
    >
      {busy ? <LoaderCircle className="animate-spin" aria-hidden /> : <Camera aria-hidden />}
      {busy ? 'Procesando...' : text}
    </Button>
  )
}
