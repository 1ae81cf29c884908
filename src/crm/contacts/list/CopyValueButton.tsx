import { Check } from 'lucide-react'
import { type ReactElement, useEffect, useRef, useState } from 'react'
import { copyText } from '@/lib/device/copyText'
import { onDemand } from '@/ui/onDemand'

const ValueTip = onDemand(() => import('@/crm/contacts/list/ValueTip').then(file => file.ValueTip))

const SHOWN_MS = 1500

type CopyValueButtonProps = { icon: ReactElement; value: string; label: string }

/** Puts an address or a number of a row on the clipboard. Only the button that somebody points at has its tooltip. */
export function CopyValueButton({ icon, value, label }: CopyValueButtonProps) {
  const button = useRef<HTMLButtonElement>(null)
  const [isNear, setIsNear] = useState(false)
  const [copied, setCopied] = useState(false)
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(false), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [copied])
  const copy = () =>
    copyText(value).then(
      () => setCopied(true),
      () => undefined,
    )
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only keeps what happens here from the row underneath
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <span
      onClick={event => event.stopPropagation()}
      onPointerEnter={event => event.pointerType === 'mouse' && setIsNear(true)}
      onPointerLeave={() => setIsNear(false)}
    >
      <button
        ref={button}
        type="button"
        aria-label={`Copiar ${label}`}
        className="inline-flex size-7 items-center justify-center rounded-sm text-muted-foreground hover:bg-muted hover:text-foreground max-phone:size-11 [&>svg]:size-4"
        onFocus={event => event.currentTarget.matches(':focus-visible') && setIsNear(true)}
        onBlur={() => setIsNear(false)}
        onClick={copy}
      >
        {copied ? <Check className="text-success-ink" /> : icon}
      </button>
      {isNear && <ValueTip anchor={button} value={value} hint={copied ? '¡Copiado!' : 'Clic para copiar'} />}
    </span>
  )
}
