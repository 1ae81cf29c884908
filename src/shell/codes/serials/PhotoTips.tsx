/*
 * Shows three tips for a readable photo in a dialog whose button goes on to the camera.
 */
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

/**
 * The button calls onContinue alone, so the caller has to close the dialog there; onOpenChange
 * isn't called for it.
 */
type PhotoTipsProps = { open: boolean; onOpenChange: (open: boolean) => void; onContinue: () => void }

/** Before the second try of a photo that was hard to read. */
export function PhotoTips({ open, onOpenChange, onContinue }: PhotoTipsProps) {
  return (
    <Dialog
      open={open}
      onOpenChange={onOpenChange}
      title="Para que se lea mejor"
      footer={<Button onClick={onContinue}>Tomar la foto</Button>}
    >
      <ul className="list-disc space-y-1.5 pl-5">
        <li>Acerca la cámara hasta que la etiqueta llene la pantalla.</li>
        <li>Evita los reflejos: inclina un poco el equipo.</li>
        <li>Limpia la etiqueta y enciende la linterna si hay poca luz.</li>
      </ul>
    </Dialog>
  )
}
