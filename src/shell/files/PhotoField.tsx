import { Camera, ImageUp, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { chooseImages } from '@/lib/device/chooseImages'
import { isHandheld } from '@/lib/device/handheld'
import { describeRules, type FileRules, takeFiles } from '@/lib/files'
import { FilePrompt } from '@/shell/files/FilePrompt'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import { Preview } from '@/shell/files/Preview'
import { useCompressed } from '@/shell/files/useCompressed'
import { Button } from '@/ui/Button'
import { Field } from '@/ui/Field'

type PhotoFieldProps = Omit<FileRules, 'most'> & {
  label: ReactNode
  value: File | null
  onChange: (photo: File | null) => void
  /** The picture that the record has already, as a path or an address. */
  stored?: string | null
  error?: string
  required?: boolean
  /** For screenshots: the file goes out as it is, may be pasted, and no camera is offered. */
  isScreenshot?: boolean
  hint?: ReactNode
  /** What the preview shows, in words. */
  alt?: string
  className?: string
}

/**
 * A photo in a form, from the camera or a file: `<PhotoField label="Foto" value={data.foto} stored={record.foto} … />`.
 * The chosen file is the value at once; a moment later its small JPEG takes its place, so that a form sent meanwhile
 * has the photo too. Logos take `LogoField`, several photos `PhotoGrid`.
 */
export function PhotoField(props: PhotoFieldProps) {
  const { label, value, onChange, stored, error, required, className, ...rules } = props
  const { isScreenshot = false, hint, alt = 'Vista previa', accept = 'image/*', maxMB } = rules
  const [complaint, setComplaint] = useState<string>()
  useCompressed(isScreenshot ? null : value, small => {
    if (!small) setComplaint('No se pudo abrir la imagen. Elige otra, en JPG o PNG')
    onChange(small)
  })
  const choose = (files: File[]) => {
    const { taken, complaint } = takeFiles(files, { accept, maxMB })
    setComplaint(complaint)
    if (taken[0]) onChange(taken[0])
  }
  return (
    <Field label={label} error={complaint ?? error} required={required} className={className}>
      <div className="relative flex flex-col">
        <FileZone accept={accept} pastes={isScreenshot} onChoose={choose} className={ZONE}>
          {value || stored ? (
            <Preview file={value} stored={stored} alt={alt} className="max-h-48 rounded-sm" />
          ) : (
            <FilePrompt icon={<ImageUp />} hint={hint ?? describeRules({ maxMB })} />
          )}
        </FileZone>
        {value && (
          <button
            type="button"
            aria-label="Quitar la imagen"
            onClick={() => onChange(null)}
            className="absolute top-0 right-0 flex size-11 items-start justify-end p-2 text-muted-foreground hover:text-foreground"
          >
            <span className="rounded-full border border-border bg-card p-1 shadow-sm">
              <X className="size-4" aria-hidden />
            </span>
          </button>
        )}
      </div>
      {!isScreenshot && isHandheld() && (
        <Button variant="outline" onClick={async () => choose(await chooseImages({ camera: true }))}>
          <Camera /> Tomar foto
        </Button>
      )}
    </Field>
  )
}
