import {
  File as AnyFile,
  FileArchive,
  FileHeadphone,
  FileImage,
  FilePlay,
  FileSpreadsheet,
  FileText,
  type LucideIcon,
  X,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { isPicture } from '@/lib/files'
import { formatFileSize } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { Button } from '@/ui/Button'

const ICONS: [names: RegExp, icon: LucideIcon][] = [
  [/\.(xlsx?|csv|ods)$/i, FileSpreadsheet],
  [/\.(pdf|docx?|txt|odt|rtf)$/i, FileText],
  [/\.(jpe?g|png|gif|webp|heic|svg)$/i, FileImage],
  [/\.(zip|rar|7z)$/i, FileArchive],
  [/\.(mp3|ogg|wav|m4a|opus)$/i, FileHeadphone],
  [/\.(mp4|mov|webm|avi)$/i, FilePlay],
]

type FileCardProps = {
  name: string
  /** In bytes, or as the server writes it. */
  size?: number | string | null
  /** The file itself, while it is only here; a picture shows as one. */
  file?: File
  /** Where a stored file opens, as a path or a full address. */
  stored?: string | null
  /** Beside the size: who and when, or what is wrong. */
  note?: ReactNode
  /** Buttons at the end. */
  actions?: ReactNode
  /** A cross that takes the file away. */
  onRemove?: () => void
  /** Under the name: a progress bar. */
  children?: ReactNode
}

/** One file in a row: what it is, how large, and what can be done with it. */
export function FileCard({ name, size, file, stored, note, actions, onRemove, children }: FileCardProps) {
  const weight = typeof size === 'number' ? formatFileSize(size) : size
  return (
    <div className="flex min-h-12 items-center gap-3 rounded-md border border-border bg-card py-1.5 pr-1.5 pl-2">
      <Picture name={name} file={file} />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium" title={name}>
          {stored ? (
            <a
              href={storageUrl(stored)}
              target="_blank"
              rel="noopener noreferrer"
              className="hover:underline"
            >
              {name}
            </a>
          ) : (
            name
          )}
        </p>
        {children}
        <p className="flex flex-wrap gap-x-2 text-muted-foreground text-xs">
          {weight && <span className="tabular-nums">{weight}</span>}
          {note}
        </p>
      </div>
      {actions}
      {onRemove && (
        <Button variant="ghost" size="icon" aria-label={`Quitar ${name}`} onClick={onRemove}>
          <X />
        </Button>
      )}
    </div>
  )
}

function Picture({ name, file }: { name: string; file?: File }) {
  const preview = useObjectUrl(file && isPicture(file) ? file : null)
  const Icon = ICONS.find(([names]) => names.test(name))?.[1] ?? AnyFile
  if (preview) return <img src={preview} alt="" className="size-9 shrink-0 rounded-sm object-cover" />
  return (
    <span className="flex size-9 shrink-0 items-center justify-center rounded-sm bg-muted text-muted-foreground">
      <Icon className="size-5" aria-hidden />
    </span>
  )
}
