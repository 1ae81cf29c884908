import { LoaderCircle, ScanBarcode, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { storageUrl } from '@/lib/storageUrl'
import { Button } from '@/ui/Button'

type StoredPhotoProps = {
  /** As the server keeps it. */
  path: string
  /** "Evidencia 2" */
  name: string
  /** What stands below the photo in place of its name. */
  children?: ReactNode
  /** Reads a serial from it. One photo is read at a time. */
  reader?: { read: () => void; reading: boolean; busy: boolean }
  /** Deletes it, after the caller has asked. */
  remover?: { remove: () => void; removing: boolean }
  /** Further buttons. */
  actions?: ReactNode
}

/** A photo of a visit that opens in full beside the page, with what may be done with it. */
export function StoredPhoto({ path, name, children, reader, remover, actions }: StoredPhotoProps) {
  const [isBroken, setBroken] = useState(false)
  const address = storageUrl(path)
  return (
    <figure className="flex min-w-0 flex-col overflow-hidden rounded-md border border-border">
      <a
        href={address}
        target="_blank"
        rel="noopener noreferrer"
        className="flex aspect-4/3 items-center justify-center bg-muted"
      >
        {isBroken ? (
          <span className="p-2 text-center text-muted-foreground text-xs">Error al cargar: {name}</span>
        ) : (
          <img
            src={address}
            alt={name}
            loading="lazy"
            onError={() => setBroken(true)}
            className="size-full object-cover"
          />
        )}
      </a>
      <figcaption className="flex flex-1 flex-wrap items-center justify-end p-1">
        <span className="min-w-0 flex-1 basis-full truncate px-1.5 py-0.5">{children ?? name}</span>
        {reader && (
          <IconButton
            label="Escanear código de barras"
            busy={reader.reading}
            disabled={reader.busy}
            onClick={reader.read}
          >
            <ScanBarcode aria-hidden />
          </IconButton>
        )}
        {actions}
        {remover && (
          <IconButton
            label="Eliminar foto"
            busy={remover.removing}
            disabled={remover.removing}
            onClick={remover.remove}
          >
            <Trash2 className="text-error-ink" aria-hidden />
          </IconButton>
        )}
      </figcaption>
    </figure>
  )
}

type IconButtonProps = {
  label: string
  /** Its own request is under way. */
  busy?: boolean
  disabled?: boolean
  onClick: () => void
  children: ReactNode
}

/** A picture for a button, which turns while the request runs. */
export function IconButton({ label, busy = false, disabled, onClick, children }: IconButtonProps) {
  return (
    <Button
      variant="ghost"
      size="icon"
      aria-label={label}
      title={label}
      aria-busy={busy}
      disabled={disabled}
      onClick={onClick}
    >
      {busy ? <LoaderCircle className="animate-spin" aria-hidden /> : children}
    </Button>
  )
}
