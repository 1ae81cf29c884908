/*
 * Shows picked photos as square thumbnails, each with a remove button, followed by a tile that
 * picks more. The list belongs to the parent: picks and removals are only reported through
 * callbacks, and the grid changes when new `photos` come in. Each thumbnail makes its own object
 * URL and releases it again.
 */
import { Camera, LoaderCircle, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { chooseImages } from '@/lib/device/chooseImages'

type PhotoGridProps = {
  label: string
  photos: File[]
  busy?: boolean
  onPick: (files: File[]) => void
  /**
   * Gets the position in `photos` as last rendered, counted from 0; the spoken label counts from
   * 1, so index 0 is announced as photo 1.
   */
  onRemove: (index: number) => void
}

/** Photos that wait to be sent, and the way to take more. */
export function PhotoGrid({ label, photos, busy = false, onPick, onRemove }: PhotoGridProps) {
  // The index is part of the item key, so the same file picked twice still gives two distinct
  // keys.
  return (
    <fieldset className="flex flex-col gap-1.5">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">{label}</legend>
      <ul className="grid grid-cols-3 gap-2.5 phone:grid-cols-5">
        {photos.map((photo, index) => (
          <li key={`${photo.name}${photo.lastModified}${index}`} className="relative aspect-square">
            <Preview photo={photo} />
            <button
              type="button"
              aria-label={`Quitar la foto ${index + 1}`}
              onClick={() => onRemove(index)}
              className="absolute top-0 right-0 flex size-11 items-start justify-end p-1.5"
            >
              <span className="rounded-full bg-slate-950/70 p-1 text-white">
                <X className="size-4" aria-hidden />
              </span>
            </button>
          </li>
        ))}
        <li className="aspect-square">
          <button
            type="button"
            disabled={busy}
            aria-label={`Agregar: ${label}`}
            onClick={async () => onPick(await chooseImages({ multiple: true }))}
            className="flex size-full flex-col items-center justify-center gap-2 rounded-md border border-input border-dashed text-primary-ink disabled:opacity-60"
          >
            {busy ? (
              <LoaderCircle className="size-6 animate-spin" aria-hidden />
            ) : (
              <Camera className="size-6" aria-hidden />
            )}
            {busy ? 'Procesando' : 'Agregar'}
          </button>
        </li>
      </ul>
    </fieldset>
  )
}

/**
 * The URL is made in an effect, so the first render has no `src` yet and the image appears on the
 * next one.
 */
function Preview({ photo }: { photo: File }) {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    const url = URL.createObjectURL(photo)
    setAddress(url)
    // An object URL keeps its file in memory until revoked. This runs when the photo changes and
    // on unmount, using the `url` of its own run, so a newer address is not touched.
    return () => URL.revokeObjectURL(url)
  }, [photo])
  return (
    <img src={address} alt={photo.name} className="size-full rounded-md border border-border object-cover" />
  )
}
