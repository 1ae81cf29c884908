/*
 * Draws one chosen file with its name, its size and a button that takes it away. Images show a
 * preview made from the local file; other files show an icon. It keeps no list of files:
 * `onRemove` tells the parent, which owns them.
 */
import { File as FileIcon, X } from 'lucide-react'
import { useObjectUrl } from '@/lib/useObjectUrl'

/**
 * The size is shown in whole units of 1024 bytes: a file of 1536 bytes gives 1.5 and reads '2 KB'.
 */
type PendingAttachmentChipProps = { file: File; onRemove: () => void }

/** A chosen file that waits in the composer. */
export function PendingAttachmentChip({ file, onRemove }: PendingAttachmentChipProps) {
  // Hooks must run on every render, so a file that is no image passes null instead of skipping the
  // call. The icon also stands in whenever there is no URL yet.
  const preview = useObjectUrl(file.type.startsWith('image/') ? file : null)
  return (
    <div className="group relative flex w-44 shrink-0 items-center gap-2 rounded-md border border-border bg-muted p-1.5">
      {preview ? (
        <img src={preview} alt="" className="size-9 shrink-0 rounded-sm object-cover" />
      ) : (
        <span className="flex size-9 shrink-0 items-center justify-center rounded-sm bg-card">
          <FileIcon className="size-4 text-muted-foreground" aria-hidden />
        </span>
      )}
      <span className="min-w-0">
        <span className="block truncate text-xs" title={file.name}>
          {file.name}
        </span>
        <span className="block text-2xs text-muted-foreground tabular-nums">
          {Math.round(file.size / 1024)} KB
        </span>
      </span>
      {/* Fingers don't hover: on phones it is always there. */}
      <button
        type="button"
        aria-label={`Quitar ${file.name}`}
        onClick={onRemove}
        className="absolute -top-2 -right-2 flex size-5 items-center justify-center rounded-full bg-foreground text-background after:absolute after:-inset-2 focus-visible:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0 [@media(hover:hover)]:group-hover:opacity-100"
      >
        <X className="size-3" aria-hidden />
      </button>
    </div>
  )
}
