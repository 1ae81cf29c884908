import { ImageIcon } from 'lucide-react'
import { useState } from 'react'

/** A small box for a logo of any shape. A picture that can't be loaded leaves the icon alone. */
export function ImagePreview({ src, label }: { src: string | null; label: string }) {
  const [broken, setBroken] = useState<string | null>(null)
  return (
    <span className="flex h-20 w-32 shrink-0 items-center justify-center rounded-sm border border-border bg-muted p-1.5">
      {src && src !== broken ? (
        <img
          src={src}
          alt={label}
          onError={() => setBroken(src)}
          className="max-h-full max-w-full object-contain"
        />
      ) : (
        <ImageIcon className="size-6 text-muted-foreground/60" aria-hidden />
      )}
    </span>
  )
}
