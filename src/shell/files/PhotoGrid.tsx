/*
 * Lays photos out as square tiles, followed by a button that picks more. `PhotoGrid` turns plain
 * files into tiles and hands them to `PhotoTiles`, which draws the label, the button and the
 * error, and takes other tiles just as well. The list itself lives with the caller: picks and
 * removals go up through callbacks, and the grid changes when new `photos` come down.
 */
import { Camera, LoaderCircle, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { chooseImages } from '@/lib/device/chooseImages'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { Star } from '@/ui/Field'

/**
 * The two props left out are worked out from `photos` and `most`, so a caller can't set them
 * against each other.
 */
type PhotoGridProps = Omit<PhotoTilesProps, 'children' | 'isFull'> & {
  photos: File[]
  /** How many there may be. */
  most?: number
  /**
   * Counts from 0, while the tile's label counts from 1: the cross on "Quitar la foto 3" calls
   * `onRemove(2)`.
   */
  onRemove: (index: number) => void
}

/** Several photos that wait to be sent, and the way to take more. Making them small (`comprimirImagen`) is the caller's. */
export function PhotoGrid({ photos, most = Number.POSITIVE_INFINITY, onRemove, ...tiles }: PhotoGridProps) {
  // With `most` at 5 the button is there up to the fourth photo and goes with the fifth. It limits
  // only the button: one pick may bring more files than there are places left, and `onPick` gets
  // them as they come.
  return (
    <PhotoTiles {...tiles} isFull={photos.length >= most}>
      {photos.map((photo, index) => (
        <PhotoTile
          key={`${photo.name}${photo.lastModified}${index}`}
          place={index + 1}
          onRemove={() => onRemove(index)}
        >
          <Preview photo={photo} />
        </PhotoTile>
      ))}
    </PhotoTiles>
  )
}

type PhotoTilesProps = {
  label: string
  required?: boolean
  /**
   * Besides being shown below the grid, a text here marks the fieldset as invalid, which colours
   * the border of the add button.
   */
  error?: string
  /** Photos are being made smaller. */
  busy?: boolean
  /**
   * Takes the add button away, whereas `busy` leaves it in place, disabled and with a spinner.
   */
  isFull?: boolean
  onPick: (files: File[]) => void
  /** On the button for more. */
  addText?: string
  children: ReactNode
}

/** The grid by itself, for photos that aren't simply files: fill it with `PhotoTile`s. */
export function PhotoTiles({
  label,
  required,
  error,
  busy = false,
  isFull = false,
  onPick,
  addText = 'Agregar',
  children,
}: PhotoTilesProps) {
  return (
    <fieldset className="flex flex-col gap-1.5" data-invalid={error ? true : undefined}>
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
        {label}
        {required && <Star />}
      </legend>
      <ul className="grid grid-cols-3 gap-2.5 phone:grid-cols-5">
        {children}
        {!isFull && (
          <li className="aspect-square">
            <button
              type="button"
              disabled={busy}
              aria-label={`${addText}: ${label}`}
              onClick={async () => onPick(await chooseImages({ multiple: true }))}
              className="flex size-full flex-col items-center justify-center gap-2 rounded-md border border-input border-dashed text-primary-ink in-data-invalid:border-error disabled:opacity-60"
            >
              {busy ? (
                <LoaderCircle className="size-6 animate-spin" aria-hidden />
              ) : (
                <Camera className="size-6" aria-hidden />
              )}
              {busy ? 'Procesando' : addText}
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

type PhotoTileProps = {
  /** Counted from 1. */
  place: number
  onRemove: () => void
  /** Beneath the picture. */
  caption?: ReactNode
  children: ReactNode
}

/**
 * The button for removal is much larger than the cross drawn in it, to be hit easily by a finger.
 * It covers a corner of the picture, so a press there removes the photo.
 */
export function PhotoTile({ place, onRemove, caption, children }: PhotoTileProps) {
  return (
    <li className="relative flex min-w-0 flex-col gap-1">
      <div className="aspect-square">{children}</div>
      <button
        type="button"
        aria-label={`Quitar la foto ${place}`}
        onClick={onRemove}
        className="absolute top-0 right-0 flex size-11 items-start justify-end p-1.5"
      >
        <span className="rounded-full bg-slate-950/70 p-1 text-white">
          <X className="size-4" aria-hidden />
        </span>
      </button>
      {caption}
    </li>
  )
}

/**
 * A component of its own because `useObjectUrl` is a hook: called in the loop over the photos, the
 * number of hooks would change with the list.
 */
function Preview({ photo }: { photo: File }) {
  return (
    <img
      src={useObjectUrl(photo)}
      alt={photo.name}
      className="size-full rounded-md border border-border object-cover"
    />
  )
}
