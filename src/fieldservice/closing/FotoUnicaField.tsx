/*
 * A required single photo with its label: either the held picture, which can be taken back, or the
 * button for a new one. The parent owns the photo and says through `busy` when one is in work.
 */
import { HeldPhoto } from '@/fieldservice/closing/HeldPhoto'
import { TakePhoto } from '@/fieldservice/closing/TakePhoto'

type FotoUnicaFieldProps = {
  label: string
  description?: string
  photo: File | null
  busy: boolean
  /**
   * Gets undefined when the choice came back empty, as the first of no files.
   */
  onPick: (file: File | undefined) => void
  onRemove: () => void
}

export function FotoUnicaField({ label, description, photo, busy, onPick, onRemove }: FotoUnicaFieldProps) {
  return (
    <fieldset className="flex flex-col gap-1.5">
      <legend className="mb-1 font-medium text-muted-foreground text-sm">
        {label}
        <span className="text-error-ink"> *</span>
      </legend>
      {description && <p className="text-muted-foreground text-xs">{description}</p>}
      {photo ? (
        <HeldPhoto photo={photo} name={label} onRemove={onRemove} className="h-40" />
      ) : (
        <TakePhoto
          text="Tomar foto"
          label={label}
          busy={busy}
          onPick={([file]) => onPick(file)}
          className="w-full"
        />
      )}
    </fieldset>
  )
}
