/*
 * Uploads files as soon as they are chosen and shows a card for each. A choice goes through
 * `takeFiles`, what that lets in goes to `useUploads`, and the list which the hook returns is what
 * is drawn. Complaints are kept apart: one about the choice stands at the field, one about a
 * failed upload on its card.
 */
import { RotateCw } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { describeRules, type FileRules, takeFiles } from '@/lib/files'
import { FileCard } from '@/shell/files/FileCard'
import { FilePrompt } from '@/shell/files/FilePrompt'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import { type SendFile, type Upload, useUploads } from '@/shell/files/useUploads'
import { Button } from '@/ui/Button'
import { Field } from '@/ui/Field'
import { ProgressBar } from '@/ui/ProgressBar'

type UploadFieldProps<Reply> = FileRules & {
  label: ReactNode
  /** `uploadTo(route('proyectos.documentos.store', id))` */
  send: SendFile<Reply>
  /** The server has the file: `() => router.reload({ only: ['documentos'] })`. */
  onSent: (reply: Reply, file: File) => void | Promise<void>
  hint?: ReactNode
  className?: string
}

/** Files that are uploaded as soon as they are chosen, each with its progress and another try. */
export function UploadField<Reply>(props: UploadFieldProps<Reply>) {
  // What remains in `rules` goes on to `takeFiles` and `describeRules`, so a new prop that isn't a
  // file rule has to be taken out here.
  const { label, send, onSent, hint, className, ...rules } = props
  const { uploads, add, retry, remove } = useUploads(send, onSent)
  const [complaint, setComplaint] = useState<string>()
  const choose = (files: File[]) => {
    // Every upload in the list counts as held, failed ones included, so removing a failed card
    // makes room under `most`.
    const { taken, complaint } = takeFiles(files, rules, uploads.length)
    // Set at each choice, whatever the result, so that an old complaint doesn't outlast the next
    // choice.
    setComplaint(complaint)
    add(taken)
  }
  return (
    <Field label={label} error={complaint} className={className}>
      <FileZone accept={rules.accept} multiple={rules.most !== 1} onChoose={choose} className={ZONE}>
        <FilePrompt hint={hint ?? describeRules(rules)} />
      </FileZone>
      {uploads.length > 0 && (
        <ul className="flex flex-col gap-1.5">
          {uploads.map(upload => (
            <li key={upload.id}>
              <UploadCard {...upload} onRetry={() => retry(upload)} onRemove={() => remove(upload)} />
            </li>
          ))}
        </ul>
      )}
    </Field>
  )
}

type UploadCardProps = Upload & { onRetry: () => void; onRemove: () => void }

/**
 * Failure swaps the progress bar for the complaint and a button to try again. The cross is there
 * in every state, so an upload can also be removed while it runs.
 */
function UploadCard({ file, state, progress, complaint, onRetry, onRemove }: UploadCardProps) {
  return (
    <FileCard
      name={file.name}
      size={file.size}
      file={file}
      note={complaint && state === 'failed' && <span className="text-error-ink">{complaint}</span>}
      onRemove={onRemove}
      actions={
        state === 'failed' && (
          <Button variant="outline" size="icon" aria-label="Reintentar" onClick={onRetry}>
            <RotateCw />
          </Button>
        )
      }
    >
      {state !== 'failed' && (
        <ProgressBar value={progress} label={`Subiendo ${file.name}`} className="my-1" />
      )}
    </FileCard>
  )
}
