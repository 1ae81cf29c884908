/*
 * Shows a device's single photo with buttons to choose, replace or remove it. It keeps no state of
 * its own: the parent holds the photo and learns of a choice through `onChange`, which gets a file
 * for a new photo and null for a removal.
 */
import { Camera, X } from 'lucide-react'
import { chooseImages } from '@/lib/device/chooseImages'
import { PhotoPicture } from '@/shell/files/shelf/PhotoPicture'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { Button } from '@/ui/Button'

type DevicePhotoProps = {
  /** The device's place, counted from 1. */
  number: number
  photo?: UploadedPhotoEntry
  /** Whether the form may not be sent without it any longer. */
  isMissed: boolean
  onChange: (file: File | null) => void
  onRetry: (photo: UploadedPhotoEntry) => void
}

/** The photo that every device has of its own. */
export function DevicePhoto({ number, photo, isMissed, onChange, onRetry }: DevicePhotoProps) {
  const pick = async () => {
    // The first image alone counts. An empty pick changes nothing, because passing null on would
    // remove the present photo.
    const [file] = await chooseImages()
    if (file) onChange(file)
  }
  const name = `Foto del equipo ${number}`
  // `undefined` leaves `data-invalid` out altogether; React would write false as text, and the
  // attribute's presence alone turns the border red.
  return (
    <div className="mt-2 flex items-center gap-3" data-invalid={isMissed || undefined}>
      {photo && (
        <div className="size-20 shrink-0">
          <PhotoPicture photo={photo} alt={name} onRetry={() => onRetry(photo)} />
        </div>
      )}
      <Button
        variant="outline"
        className="flex-1 in-data-invalid:border-error phone:flex-none"
        onClick={pick}
      >
        <Camera aria-hidden />
        {photo ? 'Cambiar la foto' : name}
      </Button>
      {photo && (
        <Button
          variant="ghost"
          size="icon"
          aria-label={`Quitar la foto del equipo ${number}`}
          onClick={() => onChange(null)}
        >
          <X aria-hidden />
        </Button>
      )}
    </div>
  )
}
