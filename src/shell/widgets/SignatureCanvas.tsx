/*
 * Collects a signature, either as strokes on a DrawingPad or by taking the saved one, and reports
 * it in two ways: pushed through onSave and pulled through the ref handle. The content state says
 * which source counts, and both the handle and the view follow it. Taking the saved signature
 * shows an image in place of the pad; clearing brings back an empty pad and reports null.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react'
import { DrawingPad, type DrawingPadHandle } from '@/shell/widgets/DrawingPad'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

export type SignatureHandle = {
  /** What to send now, with a stroke that hasn't ended yet. */
  getSignatureData: () => string | null
  /**
   * False from the start of a stroke or the taking of the saved signature until the next clear. A
   * currentSignature that is merely displayed doesn't count as content.
   */
  isEmpty: () => boolean
}

type SignatureCanvasProps = {
  ref?: Ref<SignatureHandle>
  /** Receives a JPEG data URL of the drawing after each stroke, the saved signature, or null when the pad is cleared. */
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
  // Becomes 'drawing' when a stroke starts, not when it ends, so that the handle can already give
  // out an unfinished stroke.
  const [content, setContent] = useState<'nothing' | 'drawing' | 'saved signature'>('nothing')
  const [colour, setColour] = useState('#000000')
  const pad = useRef<DrawingPadHandle>(null)

  // Serves both Limpiar and the way back from the saved signature. In the second case no pad is on
  // the screen, which the optional call allows for.
  const clear = () => {
    pad.current?.clear()
    setContent('nothing')
    onSave(null)
  }

  const takeSavedSignature = () => {
    if (!defaultSignature) return
    // The next render leaves the pad out, so strokes drawn before are lost: after a clear the user
    // starts on a new pad.
    setContent('saved signature')
    onSave(defaultSignature)
    toast.success('Firma cargada desde perfil', { duration: 1000 })
  }

  // Without a dependency list the handle is made again after each render, so its functions see the
  // current content and defaultSignature. Adding a list that lacks either would make them answer
  // from an old render.
  useImperativeHandle(ref, () => ({
    isEmpty: () => content === 'nothing',
    getSignatureData: () => {
      if (content === 'saved signature') return defaultSignature ?? null
      // A drawing is exported afresh at each call instead of repeating what onSave last received,
      // which is how a stroke still under way gets included.
      if (content === 'nothing' || !pad.current) return null
      return pad.current.toJpeg()
    },
  }))

  if (content === 'saved signature') {
    return (
      <div className="space-y-3">
        <h4 className="font-medium">✅ Usando firma guardada</h4>
        <SignatureImage src={defaultSignature} alt="Firma del perfil" />
        <Button variant="outline" onClick={clear} className="w-full">
          Cambiar por otra firma
        </Button>
      </div>
    )
  }

  return (
    <div className="space-y-3">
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
        onStrokeStart={() => setContent('drawing')}
        onStrokeEnd={() => pad.current && onSave(pad.current.toJpeg())}
      />
      <p className="text-center text-muted-foreground" aria-live="polite">
        {content === 'nothing' ? '👆 Dibuja tu firma arriba' : '✅ Firma guardada automáticamente'}
      </p>
    </div>
  )
}

/**
 * The src attribute takes no null by its type, so null turns into undefined and the attribute is
 * left out.
 */
function SignatureImage({ src, alt }: { src?: string | null; alt: string }) {
  return (
    <img
      src={src ?? undefined}
      alt={alt}
      className="max-h-32 rounded-md border border-border bg-white object-contain"
    />
  )
}
