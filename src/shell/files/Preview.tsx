import clsx from 'clsx'
import { ImageIcon } from 'lucide-react'
import { useState } from 'react'
import { storageUrl } from '@/lib/storageUrl'
import { useObjectUrl } from '@/lib/useObjectUrl'

type PreviewProps = {
  /** The picture just chosen, which covers the stored one. */
  file: File | null
  stored?: string | null
  alt: string
  className?: string
}

/** A picture on its way into a record, in full. Where there is none, or none that can be drawn, stands an icon. */
export function Preview({ file, stored, alt, className }: PreviewProps) {
  const chosen = useObjectUrl(file)
  const [broken, setBroken] = useState<string>()
  const address = file ? chosen : stored && storageUrl(stored)
  if (!address || address === broken) {
    return <ImageIcon className="size-6 text-muted-foreground/60" aria-hidden />
  }
  return (
    <img
      src={address}
      alt={alt}
      onError={() => setBroken(address)}
      className={clsx('object-contain', className)}
    />
  )
}
