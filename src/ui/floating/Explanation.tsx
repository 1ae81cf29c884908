/*
 * Draws a small mark that opens an explanation on hover, after 200 ms, or on a press. Base UI
 * keeps the open state, starting from `defaultOpen`; the Escape that `ClosedByWayBack` sends from
 * inside the popup closes it.
 */
import { Popover } from '@base-ui/react/popover'
import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { ClosedByWayBack } from '@/ui/floating/ClosedByWayBack'

export type ExplanationProps = {
  /** What is explained, in words for those who don't see the mark's place. */
  of: string
  defaultOpen?: boolean
  children: ReactNode
}

/**
 * The invisible `after` area makes the mark easier to hit: 14 pixels of icon and 12 on either side
 * give 38.
 */
export const Explanation = ({ of, defaultOpen, children }: ExplanationProps) => (
  <Popover.Root defaultOpen={defaultOpen}>
    <Popover.Trigger
      openOnHover
      delay={200}
      aria-label={`Qué es ${of}`}
      className="relative flex shrink-0 rounded-full text-muted-foreground after:absolute after:-inset-3 hover:text-foreground"
    >
      <Info className="size-3.5" aria-hidden />
    </Popover.Trigger>
    <Popover.Portal>
      <Popover.Positioner side="top" sideOffset={6} collisionPadding={8} className="z-50">
        <Popover.Popup aria-label={of} className="floating max-w-72 px-3 py-2 text-sm outline-none">
          <ClosedByWayBack />
          {children}
        </Popover.Popup>
      </Popover.Positioner>
    </Popover.Portal>
  </Popover.Root>
)
