import { Tooltip as Base } from '@base-ui/react/tooltip'
import type { RefObject } from 'react'

type ValueTipProps = { anchor: RefObject<Element | null>; value: string; hint: string }

/** The whole value, to be read and selected: nothing lies between it and its button that would close it on the way. */
export const ValueTip = ({ anchor, value, hint }: ValueTipProps) => (
  <Base.Root open>
    <Base.Portal role="region" aria-label={hint}>
      <Base.Positioner anchor={anchor} side="bottom" className="z-50">
        <Base.Popup className="max-w-72 pt-1.5">
          <span className="flex flex-col rounded-sm bg-foreground px-2 py-1 text-background text-xs shadow-float">
            <span className="select-all break-all font-medium">{value}</span>
            <span className="opacity-75">{hint}</span>
          </span>
        </Base.Popup>
      </Base.Positioner>
    </Base.Portal>
  </Base.Root>
)
