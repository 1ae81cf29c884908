import { Tooltip as Base } from '@base-ui/react/tooltip'
import type { ReactElement, ReactNode } from 'react'

export type TooltipProps = {
  text: ReactNode
  side?: 'top' | 'right' | 'bottom' | 'left'
  delay?: number
  /** The element that the text explains. It keeps its own accessible name. */
  children: ReactElement
}

export function Tooltip({ text, side = 'bottom', delay = 300, children }: TooltipProps) {
  return (
    <Base.Root>
      <Base.Trigger render={children} delay={delay} />
      <Base.Portal>
        <Base.Positioner side={side} sideOffset={6} className="z-50">
          {/* Whoever can't see it hears the element's own name. */}
          <Base.Popup
            aria-hidden
            className="max-w-64 rounded-sm bg-foreground px-2 py-1 text-background text-xs shadow-float transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0"
          >
            {text}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}
