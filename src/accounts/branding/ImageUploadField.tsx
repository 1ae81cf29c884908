/*
 * Shows an image with its label, path and error, and a button that opens the browser's file
 * dialog. The file input itself is hidden, so the button clicks it through a ref. Uploading is
 * left to the caller, which receives the file and steers the button through the busy flag.
 */
import { Upload } from 'lucide-react'
import { useRef } from 'react'
import { ImagePreview } from '@/accounts/branding/ImagePreview'
import { Button } from '@/ui/Button'

type ImageUploadFieldProps = {
  label: string
  /**
   * Source of the picture drawn, apart from currentPath, which is only printed as text.
   */
  preview: string | null
  currentPath?: string | null
  accept: string
  busy: boolean
  error?: string | null
  description?: string
  /**
   * The input comes along so that the caller can clear it: browsers fire no change event when the
   * same file is picked twice in a row.
   */
  onChoose: (file: File, input: HTMLInputElement) => void
}

/** What both editors show of an image: the picture, the way to another one, and where it lies. */
export function ImageUploadField(props: ImageUploadFieldProps) {
  const { label, preview, currentPath, accept, busy, error, description, onChoose } = props
  const input = useRef<HTMLInputElement>(null)
  return (
    <div className="flex flex-col gap-1.5">
      <span className="font-medium text-muted-foreground text-sm">{label}</span>
      <div className="flex items-start gap-3">
        <ImagePreview src={preview} label={label} />
        <div className="flex min-w-0 flex-col items-start gap-1.5">
          <input
            ref={input}
            type="file"
            hidden
            aria-label={label}
            accept={accept}
            onChange={event => {
              // The list is empty when a choice is cancelled, and then nothing is reported. Only
              // the first file counts.
              const file = event.target.files?.[0]
              if (file) onChoose(file, event.target)
            }}
          />
          <Button variant="outline" disabled={busy} onClick={() => input.current?.click()}>
            <Upload />
            {busy ? 'Subiendo...' : 'Subir imagen'}
          </Button>
          {error && (
            <p role="alert" className="text-error-ink text-xs">
              {error}
            </p>
          )}
          {description && <p className="text-muted-foreground text-xs">{description}</p>}
          {currentPath && (
            <p className="max-w-full truncate font-mono text-2xs text-muted-foreground" title={currentPath}>
              {currentPath}
            </p>
          )}
        </div>
      </div>
    </div>
  )
}
