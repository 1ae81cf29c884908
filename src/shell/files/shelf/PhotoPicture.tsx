/*
 * Draws one photo of the shelf according to its state, with a spinner over it while it waits or is
 * sent and a retry button over it once it failed. The picture comes from the local file if there
 * is one, otherwise from the server's address.
 */
import { LoaderCircle, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { useObjectUrl } from '@/lib/useObjectUrl'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'

type PhotoPictureProps = { photo: UploadedPhotoEntry; alt: string; onRetry: () => void }

/** A photo on its way to the server, or there. Large originals are never drawn: twenty of them end a phone's tab. */
export function PhotoPicture({ photo, alt, onRetry }: PhotoPictureProps) {
  // Holds the address that failed, not a mere flag, so a photo that gets another address is tried
  // afresh.
  const [broken, setBroken] = useState<string>()
  const chosen = useObjectUrl(photo.file)
  // The entry keeps its `file` after the upload, so the picture doesn't switch to the server's
  // copy until a reload has dropped the file.
  const address = photo.file ? chosen : photo.url
  // Until the small file is ready there is no address, and the spinner stands alone. The error
  // text is left for uploaded photos, such as a text file taken as it is, which no `img` can draw.
  const isOnItsWay = photo.state === 'waiting' || photo.state === 'sending'
  return (
    <div className="relative size-full overflow-hidden rounded-md border border-border bg-muted">
      {address && address !== broken ? (
        <img src={address} alt={alt} onError={() => setBroken(address)} className="size-full object-cover" />
      ) : (
        !isOnItsWay &&
        photo.state !== 'failed' && (
          <span className="flex size-full items-center justify-center p-2 text-center text-muted-foreground text-xs">
            Error al cargar
          </span>
        )
      )}
      {isOnItsWay && (
        <span
          role="status"
          aria-label={`Subiendo ${alt}`}
          className="absolute inset-0 flex items-center justify-center bg-slate-950/35 text-white"
        >
          <LoaderCircle className="size-6 animate-spin" aria-hidden />
        </span>
      )}
      {photo.state === 'failed' && (
        <button
          type="button"
          onClick={onRetry}
          aria-label={`Reintentar ${alt}`}
          title={photo.complaint}
          className="absolute inset-0 flex flex-col items-center justify-center gap-1 bg-slate-950/60 text-sm text-white"
        >
          <RotateCw className="size-5" aria-hidden />
          Sin subir
        </button>
      )}
    </div>
  )
}
