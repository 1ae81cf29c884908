import { Camera, LoaderCircle, X } from 'lucide-react'
import { chooseImages } from '@/lib/device/chooseImages'
import { useObjectUrl } from '@/lib/useObjectUrl'

type PhotoGridProps = {
  label: string
  photos: File[]
  /** How many there may be. */
  most?: number
  error?: string
  /** Photos are being made smaller. */
  busy?: boolean
  onPick: (files: File[]) => void
  onRemove: (index: number) => void
}

/** Several photos that wait to be sent, and the way to take more. Making them small (`comprimirImagen`) is the caller's. */
export function PhotoGrid(props: PhotoGridProps) {
  const { label, photos, most = Number.POSITIVE_INFINITY, error, busy = false, onPick, onRemove } = props
  return (
    <fieldset className="flex flex-col gap-1.5" data-invalid={error ? true : undefined}>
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
        {photos.length < most && (
          <li className="aspect-square">
            <button
              type="button"
              disabled={busy}
              aria-label={`Agregar: ${label}`}
              onClick={async () => onPick(await chooseImages({ multiple: true }))}
              className="flex size-full flex-col items-center justify-center gap-2 rounded-md border border-input border-dashed text-primary-ink in-data-invalid:border-error disabled:opacity-60"
            >
              {busy ? (
                <LoaderCircle className="size-6 animate-spin" aria-hidden />
              ) : (
                <Camera className="size-6" aria-hidden />
              )}
              {busy ? 'Procesando' : 'Agregar'}
            </button>
          </li>
        )}
      </ul>
      {error && (
        <p role="alert" className="text-error-ink text-xs">
          {error}
        </p>
      )}
    </fieldset>
  )
}

function Preview({ photo }: { photo: File }) {
  return (
    <img
      src={useObjectUrl(photo)}
      alt={photo.name}
      className="size-full rounded-md border border-border object-cover"
    />
  )
}
