/*
 * Offers one drop area that takes an image from the file picker, a drag or a paste anywhere in the
 * document, and shows it in place of the prompt. The three ways meet in take, which hands the
 * image to the parent through onChange. The parent owns the file; this component keeps just the
 * drag highlight and the preview, which usePreview derives from the file it gets back.
 */
import clsx from 'clsx'
import { ImageUp, X } from 'lucide-react'
import { type DragEvent, useEffect, useEffectEvent, useState } from 'react'

type ScreenshotFieldProps = {
  file: File | null
  onChange: (file: File | null) => void
  error?: string
}

/** Takes an image by click, drop or from the clipboard. */
export function ScreenshotField({ file, onChange, error }: ScreenshotFieldProps) {
  const [over, setOver] = useState(false)
  const preview = usePreview(file)

  // Picks the first file whose type starts with image/, so a text file followed by a PNG yields
  // the PNG. With no image, or no list at all, onChange isn't called and the current file stays.
  const take = (files: FileList | null | undefined) => {
    const image = [...(files ?? [])].find(({ type }) => type.startsWith('image/'))
    if (image) onChange(image)
  }
  // An effect event sees the latest onChange, though the listener below is attached once per
  // mount.
  const paste = useEffectEvent((event: ClipboardEvent) => take(event.clipboardData?.files))
  useEffect(() => {
    const listener = (event: ClipboardEvent) => paste(event)
    document.addEventListener('paste', listener)
    return () => document.removeEventListener('paste', listener)
  }, [])
  const drop = (event: DragEvent) => {
    // Without this the browser would open the dropped file itself. The highlight is cleared here
    // too, since a drop ends the drag without a dragleave.
    event.preventDefault()
    setOver(false)
    take(event.dataTransfer.files)
  }

  return (
    <div className="flex flex-col gap-1.5">
      <span className="font-medium text-muted-foreground text-sm">Captura de pantalla (opcional)</span>
      <div className="relative">
        <label
          onDragOver={event => {
            // The browser allows a drop here only if dragover is cancelled.
            event.preventDefault()
            setOver(true)
          }}
          onDragLeave={() => setOver(false)}
          onDrop={drop}
          className={clsx(
            'flex min-h-28 cursor-pointer flex-col items-center justify-center gap-1 rounded-md border border-input border-dashed p-3 text-center text-muted-foreground hover:bg-muted has-focus-visible:outline-2 has-focus-visible:outline-primary',
            over && 'border-primary bg-primary-soft',
          )}
        >
          <input
            type="file"
            accept="image/*"
            aria-label="Captura de pantalla"
            className="sr-only"
            onChange={event => {
              // Must come before the value is emptied, as that also empties the input's file list.
              take(event.target.files)
              // The same file can be chosen again after it was removed.
              event.target.value = ''
            }}
          />
          {preview ? (
            <img src={preview} alt="Preview" className="max-h-48 rounded-sm object-contain" />
          ) : (
            <>
              <ImageUp className="size-5" aria-hidden />
              <span>
                <span className="font-medium text-primary-ink">Clic para subir</span> o arrastra y suelta
              </span>
              <span className="text-xs">PNG, JPG (MAX. 5MB)</span>
            </>
          )}
        </label>
        {file && (
          <button
            type="button"
            aria-label="Quitar captura"
            onClick={() => onChange(null)}
            className="absolute top-2 right-2 rounded-full border border-border bg-card p-1 text-muted-foreground shadow-sm hover:text-foreground"
          >
            <X className="size-4" />
          </button>
        )}
      </div>
      {error && (
        <p role="alert" className="text-error-ink text-xs">
          {error}
        </p>
      )}
    </div>
  )
}

function usePreview(file: File | null): string | null {
  // The file is kept beside its URL so that a preview can be matched to the file it was read from.
  const [preview, setPreview] = useState<{ file: File; url: string } | null>(null)
  useEffect(() => {
    if (!file) return
    const reader = new FileReader()
    reader.onload = () => setPreview({ file, url: String(reader.result) })
    reader.readAsDataURL(file)
    // Stops a read that is still running when the file changes or the field goes away, so it can't
    // deliver late.
    return () => reader.abort()
  }, [file])
  // Right after a change the state still holds the old picture; comparing files gives null until
  // the new one is read. Removing the file hides the old preview in the same way.
  return preview?.file === file ? (preview?.url ?? null) : null
}
