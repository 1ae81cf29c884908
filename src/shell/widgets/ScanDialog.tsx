/*
 * Offers two ways to read a code, the live view and a photo, which share one scanner and end in
 * the same `finish`.
 */
import { Camera } from 'lucide-react'
import type { OnDetected, useBarcodeScanner } from '@/lib/device/useBarcodeScanner'
import { LiveScanView } from '@/shell/widgets/LiveScanView'
import { ScannerNotice } from '@/shell/widgets/ScannerNotice'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type ScanDialogProps = {
  /**
   * The caller creates the scanner and passes it in; the live view, the notice and the photo
   * button all work on this one object.
   */
  scanner: ReturnType<typeof useBarcodeScanner>
  open: boolean
  onOpenChange: (open: boolean) => void
  onDetected: OnDetected
  title?: string
}

/** Reads a code with the live camera, or from a photo where that is easier. Closes with the read. */
export function ScanDialog({
  scanner,
  open,
  onOpenChange,
  onDetected,
  title = 'Escanear código',
}: ScanDialogProps) {
  // Asks the parent to close before handing the read on, so whatever `onDetected` opens comes
  // after that. The arguments pass through unchanged.
  const finish: OnDetected = (...read) => {
    onOpenChange(false)
    onDetected(...read)
  }
  return (
    <Dialog
      open={open}
      onOpenChange={onOpenChange}
      title={title}
      description="Acerca la cámara hasta que el código llene el recuadro."
      footer={
        <Button
          variant="outline"
          disabled={scanner.isProcessing}
          onClick={() => void scanner.scanWithPhoto(finish)}
          className="max-phone:w-full"
        >
          <Camera aria-hidden />
          Tomar foto
        </Button>
      }
    >
      <div className="space-y-3">
        <LiveScanView scanner={scanner} onDetected={finish} />
        <ScannerNotice scanner={scanner} />
      </div>
    </Dialog>
  )
}
