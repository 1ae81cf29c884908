import clsx from 'clsx'
import { X } from 'lucide-react'
import { useObjectUrl } from '@/lib/useObjectUrl'

type HeldPhotoProps = {
  photo: File
  /** What it shows: "Foto del lugar". */
  name: string
  onRemove: () => void
  className?: string
}

/** A photo that waits to be sent, with its weight and the way to take it back. */
export function HeldPhoto({ photo, name, onRemove, className }: HeldPhotoProps) {
  return (
    <div className={clsx('relative overflow-hidden rounded-md border border-border', className)}>
      <img src={useObjectUrl(photo)} alt={name} className="size-full object-cover" />
      <button
        type="button"
        aria-label={`Quitar: ${name}`}
        onClick={onRemove}
        className="absolute top-0 right-0 flex size-11 items-start justify-end p-1.5"
      >
        <span className="rounded-full bg-slate-950/70 p-1 text-white">
          <X className="size-4" aria-hidden />
        </span>
      </button>
      <span className="absolute bottom-1 left-1 rounded-sm bg-slate-950/70 px-1 text-2xs text-white tabular-nums">
        {Math.round(photo.size / 1024)}KB
      </span>
    </div>
  )
}
