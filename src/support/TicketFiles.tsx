import { Paperclip, X } from 'lucide-react'
import { storageUrl } from '@/lib/storageUrl'
import type { SupportTicketFile } from '@/support/model/ticket'

type TicketFilesProps = {
  files?: SupportTicketFile[]
  /** Offered where it is given. */
  onRemove?: (file: SupportTicketFile) => void
}

/** The files of a ticket or an answer: voice notes play on the spot, the others open beside the page. */
export function TicketFiles({ files = [], onRemove }: TicketFilesProps) {
  // A player has no place for a mark that removes it: whoever may do so sees the file as well.
  const named = onRemove ? files : files.filter(({ es_audio }) => !es_audio)
  return (
    <>
      {files.map(
        ({ id, ruta, es_audio }) =>
          es_audio && (
            // biome-ignore lint/a11y/useMediaCaption: somebody's own words
            <audio key={id} controls preload="none" src={storageUrl(ruta)} className="h-10 w-full max-w-md" />
          ),
      )}
      {named.length > 0 && <Chips files={named} onRemove={onRemove} />}
    </>
  )
}

function Chips({ files, onRemove }: TicketFilesProps & { files: SupportTicketFile[] }) {
  return (
    <ul className="flex flex-wrap gap-1.5">
      {files.map(file => (
        <li
          key={file.id}
          className="group flex max-w-60 items-center gap-1.5 rounded-sm border border-border bg-card py-1 pr-1 pl-2 text-xs"
        >
          <Paperclip className="size-3.5 shrink-0 text-muted-foreground" aria-hidden />
          <a
            href={storageUrl(file.ruta)}
            target="_blank"
            rel="noopener noreferrer"
            className="truncate text-primary-ink hover:underline"
          >
            {file.nombre_original}
          </a>
          {onRemove && (
            <button
              type="button"
              title="Eliminar archivo"
              aria-label={`Eliminar archivo ${file.nombre_original}`}
              onClick={() => onRemove(file)}
              className="rounded-sm p-1 text-muted-foreground hover:text-error-ink focus-visible:opacity-100 group-hover:opacity-100 pointer-fine:opacity-0 max-phone:p-2.5"
            >
              <X className="size-3.5" aria-hidden />
            </button>
          )}
        </li>
      ))}
    </ul>
  )
}
