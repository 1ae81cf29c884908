import { Camera, MapPin, MapPinOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { type AttendanceMarkKind, MARKS } from '@/hr/model/attendance'
import { comprimirImagen } from '@/lib/device/comprimirImagen'
import type { GeoPosition } from '@/lib/device/position'
import { Preview } from '@/shell/files/Preview'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Settling } from '@/ui/Settling'

export type MarkDraft = {
  tipo: AttendanceMarkKind
  photo: File
  /** The server knows a second try by it. */
  key: string
  /** Asked for while the photo is being looked at. */
  place: Promise<GeoPosition | null>
}

type MarkDialogProps = {
  draft: MarkDraft
  /** Code of the place whose link was opened. */
  punto?: string
  onClose: () => void
  onRetake: () => void
}

/** So long without an answer, and the mark waits on the phone instead. */
const PATIENCE_MS = 15_000

/** Names the mark before it goes out: nobody leaves by mistake when they meant lunch. */
export function MarkDialog({ draft, punto, onClose, onRetake }: MarkDialogProps) {
  const { tipo, photo, key, place } = draft
  const { label } = MARKS[tipo]
  const { busy, run } = useBusy<WriteOutcome>()
  const [position, setPosition] = useState<GeoPosition | null>()
  useEffect(() => {
    let isGone = false
    void place.then(found => isGone || setPosition(found))
    return () => {
      isGone = true
    }
  }, [place])

  const send = async () => {
    const outcome = await run(async () => {
      const [foto, found] = await Promise.all([comprimirImagen(photo).catch(() => photo), place])
      const sent = {
        tipo,
        foto,
        latitud: found?.latitude ?? '',
        longitud: found?.longitude ?? '',
        precision: found?.accuracy ?? '',
        punto: punto ?? '',
      }
      return write('POST', route('mi-panel.mi-asistencia.marcar'), sent, {
        key,
        patience: PATIENCE_MS,
        failed: `No se registró la marca "${label}"`,
        waiting: `${label}: guardada en este dispositivo`,
        queuedAs: { title: `Asistencia: ${label}`, href: route('mi-panel.mi-asistencia.index') },
      })
    })
    if (isDone(outcome)) onClose()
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
