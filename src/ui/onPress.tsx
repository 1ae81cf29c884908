import {
  type AriaAttributes,
  type ComponentType,
  cloneElement,
  type ReactElement,
  useEffect,
  useState,
} from 'react'
import { onDemand } from '@/ui/onDemand'

type HangingProps = {
  trigger: ReactElement
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?: (open: boolean) => void
}

/**
 * What hangs from a button is made when the button is first pressed: until then a screen full of menus costs no more than
 * its buttons. The code for it loads ahead.
 */
export function onPress<Props extends HangingProps>(
  kind: 'menu' | 'dialog',
  load: () => Promise<ComponentType<Props>>,
) {
  const Kit = onDemand(load, ({ trigger }) => trigger)
  let isAsked = false
  const loadAhead = () => {
    // The screen around it comes first.
    if (!isAsked) requestAnimationFrame(() => setTimeout(Kit.fetch))
    isAsked = true
  }
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each kind, when its file loads
  return function Hanging(props: Props) {
    const { trigger, open, defaultOpen, onOpenChange } = props
    const [isUsed, setUsed] = useState(false)
    useEffect(loadAhead, [])
    if (isUsed || open || defaultOpen) return <Kit {...props} defaultOpen={isUsed || defaultOpen} />

    const use = () =>
      // The press itself would count as one outside of what it opens.
      setTimeout(() => {
        setUsed(true)
        onOpenChange?.(true)
      })
    return (
      <span className="contents" onClickCapture={use}>
        {cloneElement(trigger as ReactElement<AriaAttributes>, {
          'aria-haspopup': kind,
          'aria-expanded': false,
        })}
      </span>
    )
  }
}
