/*
 * Draws stored photos as a grid of square buttons and remembers which one is open in the full
 * view. A press on a square sets that index, the viewer moves it as the user steps on, and null
 * closes the viewer. Grid and viewer read the same filtered list, so an index means the same photo
 * in both.
 */
import { useState } from 'react'
import { storageUrl } from '@/lib/storageUrl'
import { onDemand } from '@/ui/onDemand'

const PhotoView = onDemand(() => import('@/shell/files/PhotoView').then(file => file.PhotoView))

type GalleryProps = {
  /** Stored paths or full addresses. Empty ones are left out. */
  photos: (string | null | undefined)[]
  /** Names one photo: "Foto" gives "Foto 1". */
  name?: string
  empty?: string
}

/** Stored photos as small squares; a press opens them in full, one after the other. */
export function Gallery({ photos, name = 'Foto', empty = 'Sin fotos disponibles' }: GalleryProps) {
  const [open, setOpen] = useState<number | null>(null)
  // Empty entries go before the numbering, so names and places have no gaps: ['a', null, 'b']
  // gives "Foto 1" at 1/2 and "Foto 2" at 2/2.
  const views = photos
    .filter(photo => photo)
    .map((photo, index) => ({ address: storageUrl(photo!), name: `${name} ${index + 1}` }))
  if (views.length === 0) return <p className="text-muted-foreground">{empty}</p>
  return (
    <>
      <ul className="grid grid-cols-[repeat(auto-fill,minmax(5.5rem,1fr))] gap-2">
        {views.map((view, index) => (
          <li key={`${view.address}${index}`}>
            <Thumbnail {...view} place={`${index + 1}/${views.length}`} onOpen={() => setOpen(index)} />
          </li>
        ))}
      </ul>
      <PhotoView photos={views} open={open} onOpenChange={setOpen} />
    </>
  )
}

type ThumbnailProps = { address: string; name: string; place: string; onOpen: () => void }

function Thumbnail({ address, name, place, onOpen }: ThumbnailProps) {
  // Once set it stays for the life of this square, and the button can't be pressed any more. The
  // address is part of the list key, so another photo in the same place starts afresh.
  const [isBroken, setBroken] = useState(false)
  return (
    <button
      type="button"
      onClick={onOpen}
      disabled={isBroken}
      className="relative flex aspect-square w-full items-center justify-center overflow-hidden rounded-md border border-border bg-muted"
    >
      {isBroken ? (
        <span className="p-1 text-center text-muted-foreground text-xs">Error al cargar</span>
      ) : (
        <img
          src={address}
          alt={name}
          loading="lazy"
          onError={() => setBroken(true)}
          className="size-full object-cover"
        />
      )}
      <span className="absolute right-1 bottom-1 rounded-sm bg-slate-950/70 px-1 text-2xs text-white tabular-nums">
        {place}
      </span>
    </button>
  )
}
