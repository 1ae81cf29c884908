import { type CSSProperties, useEffect } from 'react'
import { createPortal } from 'react-dom'
import { Toaster, toast } from 'sonner'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { startToasts } from '@/ui/toast'
import { useToastPlace } from '@/ui/toastPlace'

const kinds = ['success', 'info', 'warning', 'error']
const tints = kinds.flatMap(kind => [
  [`--${kind}-bg`, `var(--color-${kind}-soft)`],
  [`--${kind}-border`, `color-mix(in srgb, var(--color-${kind}) 25%, transparent)`],
  [`--${kind}-text`, `var(--color-${kind}-ink)`],
])

/** In the colours of the page, whatever its theme. */
const look = {
  fontFamily: 'inherit',
  '--normal-bg': 'var(--color-card)',
  '--normal-border': 'var(--color-border)',
  '--normal-text': 'var(--color-foreground)',
  '--border-radius': 'var(--radius-md)',
  ...Object.fromEntries(tints),
} as CSSProperties

/**
 * At the foot of a page stands the next step, which no message may cover: at desks there is room in the middle of the
 * top bar, on phones below the header. Outside the frame, so that what a dialog has to say stands above it.
 */
export function ToastStack() {
  const place = useToastPlace()
  const isPhone = useMediaQuery('(width < 48rem)')
  // The stack shows what is said while it stands.
  useEffect(() => startToasts(toast), [])
  return createPortal(
    <Toaster
      // Below each other: what is stacked can't be read.
      expand
      visibleToasts={5}
      position={isPhone ? 'top-center' : place}
      richColors
      closeButton
      // Asked for it, the browser would have to lay out the page each time that the stack is drawn.
      dir="ltr"
      style={look}
      offset={{ top: 'calc(var(--banner) + 10px)', right: 24 }}
      mobileOffset={{ top: 112 }}
    />,
    document.body,
  )
}
