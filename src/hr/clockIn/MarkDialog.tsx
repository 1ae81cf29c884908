/*
 * Asks for confirmation of an attendance mark, with its photo and the state of the position lookup
 * in view. The lookup arrives as the promise `place` in the draft, already under way. The dialog
 * follows it only to tell the user how it stands, and hands the whole draft to `sendMark`, so the
 * button can be pressed before a position is found.
 */
import { Camera, MapPin, MapPinOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { type MarkDraft, sendMark } from '@/hr/clockIn/sendMark'
import { MARKS } from '@/hr/model/attendance'
import type { GeoPosition } from '@/lib/device/position'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { Preview } from '@/shell/files/Preview'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Settling } from '@/ui/Settling'

type MarkDialogProps = {
  draft: MarkDraft
  /** Code of the place whose link was opened. */
  punto?: string
  onClose: () => void
  onRetake: () => void
}

/** Names the mark before it goes out: nobody leaves by mistake when they meant lunch. */
export function MarkDialog({ draft, punto, onClose, onRetake }: MarkDialogProps) {
  const { tipo, photo, place } = draft
  const { label } = MARKS[tipo]
  const { busy, run } = useBusy<WriteOutcome>()
  // Three states: undefined while the lookup runs, null when it ended without a position, and
  // otherwise the position. The texts below depend on telling the first two apart.
  const [position, setPosition] = useState<GeoPosition | null>()
  useEffect(() => {
    // Belongs to one `place`, so a late answer for an earlier draft can't overwrite the position
    // of the present one.
    let isGone = false
    void place.then(found => isGone || setPosition(found))
    return () => {
      isGone = true
    }
  }, [place])

  // Nothing that waits takes the page's place, nor goes out before its position is known.
  useUnsavedInput(true)

  const send = async () => {
    const { kind } = await run(() => sendMark(draft, punto))
    // Only a refusal keeps the dialog open, with the photo still there for another try. Every
    // other outcome closes it, not just a confirmed one.
    if (kind !== 'refused') onClose()
  }
  return (
    <Dialog
      open
      staysOpen
      onOpenChange={open => open || busy || onClose()}
      title={`¿Marcar ${label}?`}
      description="Revisa tu foto antes de registrar la marca."
      footer={
        <Settling>
          <Button variant="outline" disabled={busy} onClick={onRetake}>
            <Camera /> Tomar otra
          </Button>
          <Button disabled={busy} aria-busy={busy} onClick={() => void send()} data-first-focus>
            {busy ? 'Registrando...' : `Marcar ${label}`}
          </Button>
        </Settling>
      }
    >
      <div className="flex flex-col items-center gap-3">
        <Preview file={photo} alt="Tu foto" className="max-h-72 rounded-md" />
        <p className="flex items-center gap-1.5 text-muted-foreground text-sm" role="status">
          {position === null ? (
            <MapPinOff className="size-4" aria-hidden />
          ) : (
            <MapPin className="size-4" aria-hidden />
          )}
          {position === undefined
            ? 'Buscando tu ubicación...'
            : position
              ? 'Ubicación lista'
              : 'Sin ubicación: la marca vale igual'}
        </p>
      </div>
    </Dialog>
  )
}
