/*
 * Shows one photo of a list in a dialog that fills the window. The caller holds the position: it
 * comes in as `open`, and a step or a close only reports the index wanted, or null, through
 * `onOpenChange`. Arrow buttons, arrow keys and swipes all end in `step`, while the cross, a press
 * on the ground and the dialog's own ways of closing end in `close`.
 */
import { Dialog } from '@base-ui/react/dialog'
import { ChevronLeft, ChevronRight, ExternalLink, X } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useRef } from 'react'
import { useBackStep } from '@/lib/wayBack'

type PhotoViewProps = {
  photos: { address: string; name: string }[]
  /** Which one is seen, from 0; null while none is. */
  open: number | null
  onOpenChange: (open: number | null) => void
}

/** Photos over the whole window. Arrows, keys and swipes lead on, from the last to the first. */
export function PhotoView({ photos, open, onOpenChange }: PhotoViewProps) {
  // Where a touch with one finger began, from the left edge, or null. A ref will do, as nothing
  // drawn depends on it.
  const swipe = useRef<number | null>(null)
  // An index past the end, as after the list has shrunk, gives undefined too, and the dialog
  // counts as closed.
  const photo = open === null ? undefined : photos[open]
  const hasMore = photos.length > 1
  const step = (by: number) => {
    // The length is added first because `%` keeps the minus sign. Of three photos, one back from 0
    // is (0 - 1 + 3) % 3 = 2, and one on from 2 is 0.
    if (open !== null && hasMore) onOpenChange((open + by + photos.length) % photos.length)
  }
  const press = ({ key }: KeyboardEvent) => {
    if (key === 'ArrowLeft') step(-1)
    if (key === 'ArrowRight') step(1)
  }
  const close = () => onOpenChange(null)
  useBackStep(photo !== undefined, close, { onPhones: true })
  return (
    <Dialog.Root open={photo !== undefined} onOpenChange={isOpen => !isOpen && close()}>
      <Dialog.Portal>
        <Dialog.Backdrop className="fixed inset-0 z-50 bg-slate-950/90" />
        <Dialog.Popup
          aria-label={photo?.name}
          onKeyDown={press}
          // What looks like the dark ground is this layer; a press on it leaves.
          onClick={event => event.target === event.currentTarget && close()}
          onTouchStart={({ touches }) => {
            // A second finger clears the start, so that pinching to zoom doesn't turn the page.
            swipe.current = touches.length === 1 ? touches[0]!.clientX : null
          }}
          onTouchEnd={({ changedTouches }) => {
            // Negative to the left: from 300 to 220 is -80, which leads to the next photo. A move
            // of 50 or less counts as a press or a tremble and does nothing.
            const way = swipe.current === null ? 0 : changedTouches[0]!.clientX - swipe.current
            if (Math.abs(way) > 50) step(way > 0 ? -1 : 1)
          }}
          className="fixed inset-0 z-50 flex items-center justify-center text-white outline-none"
        >
          {photo && (
            <img
              key={photo.address}
              src={photo.address}
              alt={photo.name}
              className="max-h-[85dvh] max-w-[90vw] rounded-sm object-contain"
            />
          )}
          <div className="absolute top-[max(0.5rem,env(safe-area-inset-top))] right-2 flex gap-1">
            <a
              href={photo?.address}
              target="_blank"
              rel="noopener noreferrer"
              aria-label="Abrir en otra pestaña"
              className={ROUND}
            >
              <ExternalLink className="size-5" aria-hidden />
            </a>
            <Dialog.Close aria-label="Cerrar" className={ROUND}>
              <X className="size-5" aria-hidden />
            </Dialog.Close>
          </div>
          {hasMore && (
            <>
              <Arrow side="left-2" label="Anterior" onClick={() => step(-1)}>
                <ChevronLeft className="size-6" aria-hidden />
              </Arrow>
              <Arrow side="right-2" label="Siguiente" onClick={() => step(1)}>
                <ChevronRight className="size-6" aria-hidden />
              </Arrow>
            </>
          )}
          <p className="pointer-events-none absolute inset-x-0 bottom-[max(1rem,env(safe-area-inset-bottom))] text-center tabular-nums">
            {(open ?? 0) + 1} / {photos.length}
          </p>
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  )
}

/**
 * Declared below `PhotoView` but read only while rendering, when the module has run to its end.
 */
const ROUND = 'flex size-11 items-center justify-center rounded-full bg-slate-950/60 hover:bg-slate-800'

type ArrowProps = { side: string; label: string; onClick: () => void; children: ReactNode }

/**
 * `side` is a whole Tailwind class such as `left-2`, written out where the arrow is used. Pieced
 * together from parts, it would not be found by Tailwind and would get no style.
 */
function Arrow({ side, label, onClick, children }: ArrowProps) {
  return (
    <button
      type="button"
      aria-label={label}
      onClick={onClick}
      className={`absolute top-1/2 -translate-y-1/2 ${side} ${ROUND}`}
    >
      {children}
    </button>
  )
}
