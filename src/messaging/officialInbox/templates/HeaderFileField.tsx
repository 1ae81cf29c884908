/*
 * Offers a field for the file in a template's header, and a view of that file for the preview. The
 * field keeps no state: the file, the upload flag and the complaint come from the parent, which
 * also acts on choosing and removing. Without a file it shows a zone to drop or pick one; with a
 * file, its name and a single action.
 */
import { FileText } from 'lucide-react'
import { webAddress } from '@/lib/webAddress'
import type { HeaderFile } from '@/messaging/officialInbox/templates/useFilling'
import { FilePrompt } from '@/shell/files/FilePrompt'
import { FileZone, ZONE } from '@/shell/files/FileZone'
import type { MediaHeader } from '@/shell/templates/templates'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Field } from '@/ui/Field'

/**
 * `hint` is text for the user, while `accept` goes to the file zone. The Record type demands an
 * entry for each kind of media header, so a new kind won't compile until it is described here.
 */
const KINDS: Record<MediaHeader, { word: string; hint: string; accept: string }> = {
  IMAGE: { word: 'imagen', hint: 'PNG, JPG o WebP', accept: 'image/*' },
  VIDEO: { word: 'video', hint: 'MP4 (máx 16MB)', accept: 'video/*' },
  DOCUMENT: {
    word: 'documento',
    hint: 'PDF, DOC, XLSX, etc.',
    accept: '.pdf,.doc,.docx,.xls,.xlsx,.ppt,.pptx,.txt',
  },
}

type HeaderFileFieldProps = {
  type: MediaHeader
  file?: HeaderFile
  isUploading: boolean
  complaint?: string
  onChoose: (file: File) => void
  onRemove: () => void
}

export function HeaderFileField(props: HeaderFileFieldProps) {
  const { type, file, isUploading, complaint, onChoose, onRemove } = props
  const { word, hint, accept } = KINDS[type]
  // Shared by the empty zone and the button for changing a saved file, so both are disabled during
  // an upload. Of several files the first is taken, and an empty list calls nothing.
  const zone = { accept, disabled: isUploading, onChoose: ([chosen]: File[]) => chosen && onChoose(chosen) }
  if (!file) {
    return (
      <Field label={`Subir ${word}`} error={complaint}>
        <FileZone {...zone} className={ZONE}>
          {isUploading ? <span aria-live="polite">Subiendo...</span> : <FilePrompt hint={hint} />}
        </FileZone>
      </Field>
    )
  }
  // A saved file can be exchanged but not removed here. Any other file gets a remove button
  // instead, and once the parent has dropped it the empty zone comes back.
  return (
    <Field label={`Archivo: ${word}`} error={complaint}>
      <div className="flex items-center gap-2">
        <span className="min-w-0 flex-1 truncate">{file.name}</span>
        {file.isSaved && <Badge tone="success">Guardada</Badge>}
        {file.isSaved ? (
          <FileZone {...zone} className={buttonClass({ variant: 'outline', size: 'small' })}>
            {isUploading ? 'Subiendo...' : 'Cambiar'}
          </FileZone>
        ) : (
          <Button variant="outline" size="small" onClick={onRemove}>
            Quitar
          </Button>
        )}
      </div>
    </Field>
  )
}

/** The file as the customer will see it. */
export function HeaderFileView({ type, file }: { type: MediaHeader; file: HeaderFile }) {
  // A null becomes undefined, which the type of `src` accepts; React then leaves the attribute
  // out.
  const source = webAddress(file.url) ?? undefined
  if (type === 'IMAGE')
    return <img src={source} alt={file.name} className="mb-1.5 max-h-48 w-full rounded-sm object-cover" />
  if (type === 'VIDEO') {
    return (
      // biome-ignore lint/a11y/useMediaCaption: films that people upload have none
      <video src={source} controls className="mb-1.5 max-h-48 w-full rounded-sm" />
    )
  }
  // What remains is a document, shown by name without using its address. An empty name falls back
  // to 'document'.
  return (
    <p className="mb-1.5 flex items-center gap-2 rounded-sm bg-muted p-2">
      <FileText className="size-5 shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0">
        <span className="block truncate font-medium">{file.name || 'document'}</span>
        <span className="text-muted-foreground text-xs">Documento adjunto</span>
      </span>
    </p>
  )
}
