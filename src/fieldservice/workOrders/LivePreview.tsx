/*
 * Renders the work order's HTML into an iframe and keeps its scroll position from one version to
 * the next. Deferred inputs produce the HTML, an effect notes the position and swaps the page, and
 * the load handler scrolls back.
 */
import { useDeferredValue, useEffect, useRef } from 'react'
import { generarHtmlOt } from '@/fieldservice/workOrders/document/generarHtmlOt'
import type { OtBlock, OtBranding, OtPageSetup } from '@/fieldservice/workOrders/template'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type LivePreviewProps = {
  bloques?: OtBlock[]
  branding?: OtBranding
  papel?: OtPageSetup
  selectedBloqueId?: string | null
}

/**
 * Shared constants, because a fresh default on each render would look like a new value to
 * useDeferredValue.
 */
const NO_BLOCKS: OtBlock[] = []
const NOTHING = {}

/** The work order as it is being designed, filled with sample data. Typing never waits for it. */
export function LivePreview({
  bloques = NO_BLOCKS,
  branding = NOTHING,
  papel = NOTHING,
  selectedBloqueId = null,
}: LivePreviewProps) {
  // Reading and setting the scroll position relies on the sandbox's allow-same-origin.
  const frame = useRef<HTMLIFrameElement>(null)
  const place = useRef<{ top: number; isLoading: boolean }>({ top: 0, isLoading: false })
  const html = generarHtmlOt(
    useDeferredValue(bloques),
    useDeferredValue(branding),
    useDeferredValue(papel),
    useDeferredValue(selectedBloqueId),
  )

  // A new page begins at its top: whoever adjusts the last block wants to keep it in sight.
  useEffect(() => {
    const now = place.current
    // While a page is still loading its scroll position says nothing yet, so the last one noted is
    // kept.
    if (!now.isLoading) now.top = frame.current?.contentWindow?.scrollY ?? 0
    now.isLoading = true
    frame.current?.setAttribute('srcdoc', html)
  }, [html])
  const restorePlace = () => {
    place.current.isLoading = false
    if (place.current.top) frame.current?.contentWindow?.scrollTo(0, place.current.top)
  }

  // Anything but 'landscape' gets the upright size.
  const size =
    papel.orientacion === 'landscape' ? { width: 792, minHeight: 612 } : { width: 612, minHeight: 792 }
  return (
    <div
      {...scrollsByKeyboard}
      className="flex min-h-0 min-w-0 flex-1 overflow-auto bg-muted p-5 max-phone:p-3"
    >
      <iframe
        ref={frame}
        title="Preview OT"
        sandbox="allow-same-origin"
        onLoad={restorePlace}
        style={size}
        className="m-auto shrink-0 bg-white shadow-float"
      />
    </div>
  )
}
