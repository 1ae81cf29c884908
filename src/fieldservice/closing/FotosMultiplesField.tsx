/*
 * Shows the photos picked so far as a grid, with their count against the limit, and a button to
 * add more. The button goes away at the limit and returns once a photo is removed. The list itself
 * is the parent's.
 */
import { MOST_WAITING_PHOTOS } from '@/fieldservice/closing/closingForm'
import { HeldPhoto } from '@/fieldservice/closing/HeldPhoto'
import { TakePhoto } from '@/fieldservice/closing/TakePhoto'

type FotosMultiplesFieldProps = {
  label: string
  required?: boolean
  photos: File[]
  busy: boolean
  /**
   * Gets the whole pick, not cut to the room left: with 4 held and 3 picked, all 3 arrive, and the
   * receiver has to keep to the limit.
   */
  onPick: (files: File[]) => void
  /**
   * Names the photo by its File object, so the receiver has to compare by identity.
   */
  onRemove: (photo: File) => void
}

export function FotosMultiplesField({
  label,
  required,
  photos,
  busy,
  onPick,
  onRemove,
}: FotosMultiplesFieldProps) {
  return (
    <fieldset className="flex flex-col gap-2.5">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
        {label}
        {required && <span className="text-error-ink"> *</span>}{' '}
        <span className="tabular-nums">
          ({photos.length}/{MOST_WAITING_PHOTOS})
        </span>
      </legend>
      {photos.length > 0 && (
        <ul className="grid grid-cols-3 gap-2.5 phone:grid-cols-5">
          {photos.map((photo, index) => (
            <li key={`${photo.name}${photo.lastModified}${index}`}>
              <HeldPhoto
                photo={photo}
                name={`Foto ${index + 1}`}
                onRemove={() => onRemove(photo)}
                className="aspect-square"
              />
            </li>
          ))}
        </ul>
      )}
      {photos.length < MOST_WAITING_PHOTOS && (
        <TakePhoto
          text={photos.length ? 'Agregar mas fotos' : 'Tomar o subir foto'}
          busy={busy}
          multiple
          onPick={onPick}
        />
      )}
    </fieldset>
  )
}
