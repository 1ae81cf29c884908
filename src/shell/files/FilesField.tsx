import { type ReactNode, useState } from 'react'
import { describeRules, type FileRules, takeFiles } from '@/lib/files'
import { FileCard } from '@/shell/files/FileCard'
import { FilePrompt } from '@/shell/files/FilePrompt'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import { Field } from '@/ui/Field'

type FilesFieldProps = FileRules & {
  label: ReactNode
  files: File[]
  onChange: (files: File[]) => void
  /** The server's word on them. */
  error?: string
  required?: boolean
  disabled?: boolean
  /** In place of "XLSX, hasta 10 MB", which the rules give. */
  hint?: ReactNode
  className?: string
}

/**
 * Files that go out with their form: `<FilesField label="Respaldos" accept=".pdf,image/*" maxMB={10} most={5} … />`.
 * With `most={1}` another choice replaces the first. What should be uploaded at once goes through `UploadField`.
 */
export function FilesField(props: FilesFieldProps) {
  const { label, files, onChange, error, required, disabled, hint, className, ...rules } = props
  const [complaint, setComplaint] = useState<string>()
  const isSingle = rules.most === 1
  const choose = (chosen: File[]) => {
    const held = isSingle ? [] : files
    const { taken, complaint } = takeFiles(chosen, rules, held.length)
    setComplaint(complaint)
    // A choice that can't be taken doesn't leave the one before it standing either.
    if (taken.length || isSingle) onChange([...held, ...taken])
  }
  return (
    <Field label={label} error={complaint ?? error} required={required} className={className}>
      <FileZone
        accept={rules.accept}
        multiple={!isSingle}
        disabled={disabled}
        onChoose={choose}
        className={ZONE}
      >
        <FilePrompt hint={hint ?? describeRules(rules)} />
      </FileZone>
      {files.length > 0 && (
        <ul className="flex flex-col gap-1.5">
          {files.map((file, index) => (
            <li key={`${file.name}${file.lastModified}${index}`}>
              <FileCard
                name={file.name}
                size={file.size}
                file={file}
                onRemove={disabled ? undefined : () => onChange(files.toSpliced(index, 1))}
              />
            </li>
          ))}
        </ul>
      )}
    </Field>
  )
}
