import { Upload } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { type FileRules, takeFiles } from '@/lib/files'
import { FileZone } from '@/shell/files/FileZone'
import { Preview } from '@/shell/files/Preview'
import { Button } from '@/ui/Button'
import { Field } from '@/ui/Field'

type LogoFieldProps = Omit<FileRules, 'most'> & {
  label: ReactNode
  /** What the preview shows, in words. */
  alt: string
  value: File | null
  onChange: (image: File) => void
  /** The logo that the record has already, as a path or an address. */
  stored?: string | null
  error?: string | null
  /** The image is being uploaded. */
  busy?: boolean
  /** What it should look like, and where it shows. */
  hint?: ReactNode
  className?: string
}

/** A logo, an icon, a drawn signature: pictures that keep their bytes, and with them their transparency. */
export function LogoField(props: LogoFieldProps) {
  const { label, alt, value, onChange, stored, error, busy = false, hint, className, ...rules } = props
  const { accept = 'image/*' } = rules
  const [complaint, setComplaint] = useState<string>()
  const input = useRef<HTMLInputElement>(null)
  const choose = (files: File[]) => {
    const { taken, complaint } = takeFiles(files, { ...rules, accept })
    setComplaint(complaint)
    if (taken[0]) onChange(taken[0])
  }
  return (
    <Field label={label} error={complaint ?? error ?? undefined} className={className}>
      <div className="flex flex-wrap items-start gap-3">
        <FileZone
          ref={input}
          accept={accept}
          disabled={busy}
          onChoose={choose}
          className="flex h-20 w-32 shrink-0 items-center justify-center rounded-sm border border-border bg-muted p-1.5 has-aria-invalid:border-error data-over:border-primary"
        >
          <Preview file={value} stored={stored} alt={alt} className="max-h-full max-w-full" />
        </FileZone>
        <div className="flex min-w-0 flex-[1_1_9rem] flex-col items-start gap-1.5">
          <Button variant="outline" disabled={busy} onClick={() => input.current?.click()}>
            <Upload />
            {busy ? 'Subiendo...' : 'Subir imagen'}
          </Button>
          {hint && <div className="max-w-full text-muted-foreground text-xs">{hint}</div>}
        </div>
      </div>
    </Field>
  )
}
