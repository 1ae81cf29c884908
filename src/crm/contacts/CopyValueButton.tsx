/*
 * Copies a value on click and confirms it with a tick and a changed tooltip. A successful copy
 * sets copied, and the effect that follows clears it again after SHOWN_MS.
 */
import { Check } from 'lucide-react'
import { type ReactElement, useEffect, useState } from 'react'
import { copyText } from '@/lib/device/copyText'
import { Tooltip } from '@/ui/Tooltip'

const SHOWN_MS = 1500

type CopyValueButtonProps = { icon: ReactElement; value: string; label: string }

/** Puts an address or a number of a row on the clipboard. */
export function CopyValueButton({ icon, value, label }: CopyValueButtonProps) {
  const [copied, setCopied] = useState(false)
  // The cleanup stops the timer if the button unmounts first. A second copy while the tick is
  // showing changes no state, so the tick still goes 1.5 seconds after the first.
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(false), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [copied])
  // A failed copy is swallowed and the icon stays as it was; the tooltip still offers the value as
  // selectable text.
  const copy = () =>
    copyText(value).then(
      () => setCopied(true),
      () => undefined,
    )
  return (
    <Tooltip
      text={
        <span className="flex flex-col">
          <span className="select-all break-all font-medium">{value}</span>
          <span className="opacity-75">{copied ? '¡Copiado!' : 'Clic para copiar'}</span>
        </span>
      }
    >
      <button
        type="button"
        title={`Copiar ${label}`}
        aria-label={`Copiar ${label}`}
        className="inline-flex size-7 items-center justify-center rounded-sm text-muted-foreground hover:bg-muted hover:text-foreground max-phone:size-11 [&>svg]:size-4"
        onClick={event => {
          // Keeps the click from bubbling up to a handler on the row around the button.
          event.stopPropagation()
          void copy()
        }}
      >
        {copied ? <Check className="text-success-ink" /> : icon}
      </button>
    </Tooltip>
  )
}
