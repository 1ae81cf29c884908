/*
 * Shows stored files as a grid of tiles, each with a preview, its name, its size and a link.
 * `Face` picks the preview from the file's MIME type.
 */
import clsx from 'clsx'
import { File, FileText } from 'lucide-react'
import type { StoredDocument } from '@/finance/model/expenses'
import { Card } from '@/ui/Card'

/**
 * Without `tone` the tiles get the plain border; `success` colours border and background.
 */
type StoredDocumentsProps = { title: string; files: readonly StoredDocument[]; tone?: 'success' }

/** Stored files, pictures as such. Each opens in a tab of its own. */
export function StoredDocuments({ title, files, tone }: StoredDocumentsProps) {
  // No files, no card: callers needn't check for an empty list to avoid a lone title.
  if (files.length === 0) return null
  // Sizes are rounded to whole KB: 1536 bytes read "2 KB", and fewer than 512 read "0 KB". A
  // missing or zero size shows no text.
  return (
    <Card title={title}>
      <ul className="grid grid-cols-2 gap-3 phone:grid-cols-4">
        {files.map(file => (
          <li
            key={file.id}
            className={clsx(
              'flex flex-col overflow-hidden rounded-md border',
              tone ? 'border-success-ink/40 bg-success-soft' : 'border-border',
            )}
          >
            <a
              href={file.original_url}
              target="_blank"
              rel="noopener"
              className="flex h-24 items-center justify-center bg-muted"
            >
              <Face file={file} />
            </a>
            <div className="p-2">
              <p className="truncate" title={file.name}>
                {file.name}
              </p>
              <p className="flex justify-between text-muted-foreground text-xs">
                {file.size ? `${Math.round(file.size / 1024)} KB` : ''}
                <a
                  href={file.original_url}
                  target="_blank"
                  rel="noopener"
                  className="text-primary-ink hover:underline"
                >
                  Abrir
                </a>
              </p>
            </div>
          </li>
        ))}
      </ul>
    </Card>
  )
}

/**
 * The image or icon is the only content of its link, so `alt` and `aria-label` carry the file's
 * name for screen readers.
 */
function Face({ file: { mime_type, original_url, name } }: { file: StoredDocument }) {
  if (mime_type.startsWith('image/'))
    return <img src={original_url} alt={name} loading="lazy" className="size-full object-cover" />
  // PDFs get the icon with text lines, every other type that isn't an image the blank one.
  const Icon = mime_type === 'application/pdf' ? FileText : File
  return <Icon className="size-8 text-muted-foreground" aria-label={name} />
}
