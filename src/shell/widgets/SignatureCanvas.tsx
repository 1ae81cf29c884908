import {
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { DrawingPad, type DrawingPadHandle } from '@/shell/widgets/DrawingPad'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

const AUTOSAVE_MS = 3000

export type SignatureHandle = {
  /** What to send now: owners ask for it when they submit, the autosave may still be waiting. */
  getSignatureData: () => string | null
  isEmpty: () => boolean
}

type SignatureCanvasProps = {
  ref?: Ref<SignatureHandle>
  /** Receives a JPEG data URL of the drawing, the saved signature, or null when the pad is cleared. */
  onSave: (signature: string | null) => void
  /** The signature already on record. */
  currentSignature?: string | null
  /** The signature in the user's profile, offered instead of drawing. */
  defaultSignature?: string | null
  defaultSignatureLabel?: string
  /** Accepted for the forms that pass it; the pad stays usable while they send. */
  processing?: boolean
}

/** A signature, drawn or taken from the profile. */
export function SignatureCanvas({
  ref,
  onSave,
  currentSignature,
  defaultSignature,
  defaultSignatureLabel = 'Usar mi firma guardada',
}: SignatureCanvasProps) {
  const [content, setContent] = useState<'nothing' | 'drawing' | 'saved signature'>('nothing')
  const [colour, setColour] = useState('#000000')
  const widget = useRef<HTMLDivElement>(null)
  const pad = useRef<DrawingPadHandle>(null)
  /** When the last stroke ended, while the drawing waits to be handed over. */
  const [waitingSince, setWaitingSince] = useState<number | null>(null)

  const clear = () => {
    setWaitingSince(null)
    pad.current?.clear()
    setContent('nothing')
    onSave(null)
  }

  const takeSavedSignature = () => {
    if (!defaultSignature) return
    setWaitingSince(null)
    setContent('saved signature')
    onSave(defaultSignature)
    toast.success('Firma cargada desde perfil', { duration: 1000 })
  }

  useImperativeHandle(ref, () => ({
    isEmpty: () => content === 'nothing',
    getSignatureData: () => {
      if (content === 'saved signature') return defaultSignature ?? null
      if (content === 'nothing' || !pad.current) return null
      setWaitingSince(null)
      return pad.current.toJpeg()
    },
  }))

  const handOver = useEffectEvent(() => {
    setWaitingSince(null)
    if (pad.current) onSave(pad.current.toJpeg())
  })

  const leave = useEffectEvent(() => {
    if (waitingSince !== null && pad.current) onSave(pad.current.toJpeg())
  })
  // Before the pad itself is gone.
  useLayoutEffect(() => () => leave(), [])

  // Whoever signs and presses the form's button at once must not lose the signature: that press hands it over.
  useEffect(() => {
    if (waitingSince === null) return
    const timer = setTimeout(handOver, AUTOSAVE_MS)
    const onPress = ({ target }: Event) => {
      if (!widget.current?.contains(target as Node)) handOver()
    }
    document.addEventListener('pointerdown', onPress, true)
    document.addEventListener('keydown', onPress, true)
    return () => {
      clearTimeout(timer)
      document.removeEventListener('pointerdown', onPress, true)
      document.removeEventListener('keydown', onPress, true)
    }
  }, [waitingSince])

  if (content === 'saved signature') {
    return (
      <div ref={widget} className="space-y-3">
        <h4 className="font-medium">✅ Usando firma guardada</h4>
        <SignatureImage src={defaultSignature} alt="Firma del perfil" />
        <Button variant="outline" onClick={clear} className="w-full">
          Cambiar por otra firma
        </Button>
      </div>
    )
  }

  return (
    <div ref={widget} className="space-y-3">
      {defaultSignature && (
        <Button variant="outline" onClick={takeSavedSignature} className="w-full">
          ✍️ {defaultSignatureLabel}
        </Button>
      )}
      {currentSignature && (
        <figure className="space-y-1.5">
          <figcaption className="text-muted-foreground">Firma actual:</figcaption>
          <SignatureImage src={currentSignature} alt="Firma actual" />
        </figure>
      )}
      <div className="flex items-center justify-between gap-3">
        <label className="flex items-center gap-2 text-muted-foreground">
          Color:
          <input
            type="color"
            value={colour}
            onChange={event => setColour(event.target.value)}
            className="h-control w-12 rounded-sm border border-input bg-card p-1"
          />
        </label>
        <Button variant="ghost" onClick={clear}>
          🗑️ Limpiar
        </Button>
      </div>
      <DrawingPad
        ref={pad}
        colour={colour}
        label="Área para firmar"
        onStrokeStart={() => {
          setWaitingSince(null)
          setContent('drawing')
        }}
        onStrokeEnd={() => setWaitingSince(Date.now())}
      />
      <p className="text-center text-muted-foreground" aria-live="polite">
        {content === 'nothing' ? '👆 Dibuja tu firma arriba' : '✅ Firma guardada automáticamente'}
      </p>
    </div>
  )
}

function SignatureImage({ src, alt }: { src?: string | null; alt: string }) {
  return (
    <img
      src={src ?? undefined}
      alt={alt}
      className="max-h-32 rounded-md border border-border bg-white object-contain"
    />
  )
}
