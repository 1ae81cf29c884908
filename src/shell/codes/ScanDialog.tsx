/*
 * Puts the live camera, the scanner's notices and a photo button into one dialog, all working on
 * the scanner that the caller passes in. A read from either way takes the same path: the dialog is
 * told to close, then the caller gets the code. Live view and photo can't run together, so the
 * panel stops one for the other.
 */
import { Camera } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { BarcodeScanner, OnDetected } from '@/lib/device/useBarcodeScanner'
import { LiveScanView } from '@/shell/codes/LiveScanView'
import { ScannerNotice } from '@/shell/codes/ScannerNotice'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type ScanProps = { scanner: BarcodeScanner; onDetected: OnDetected }
type ScanDialogProps = ScanProps & { open: boolean; onOpenChange: (open: boolean) => void; title?: string }

/** Reads a code with the live camera, or from a photo where that is easier. Closes with the read. */
export function ScanDialog({
  scanner,
  open,
  onOpenChange,
  onDetected,
  title = 'Escanear código',
}: ScanDialogProps) {
  return (
    <Dialog
      open={open}
      onOpenChange={onOpenChange}
      title={title}
      description="Acerca la cámara hasta que el código llene el recuadro."
    >
      <ScanPanel
        scanner={scanner}
        onDetected={(...read) => {
          // Closing comes first, so whatever the caller opens in answer to the read isn't closed
          // by it.
          onOpenChange(false)
          onDetected(...read)
        }}
      />
    </Dialog>
  )
}

function ScanPanel({ scanner, onDetected }: ScanProps) {
  const { clearError, stopScanning, scanWithPhoto, isScanning, isProcessing } = scanner
  // Serves as the key of the live view: going from 1 to 2 mounts it anew, and mounting is what
  // starts the camera.
  const [round, setRound] = useState(1)

  // An error left from an earlier use of the same scanner would otherwise greet the next one.
  useEffect(clearError, [clearError])

  // The phone's camera serves one at a time: the live view pauses for the photo.
  const takePhoto = async () => {
    stopScanning()
    const found = await scanWithPhoto(onDetected)
    // isScanning is the value from the render that was clicked, before the stop above. The live
    // view thus returns only if it was running and the photo gave no code.
    if (!found && isScanning) setRound(round + 1)
  }

  return (
    <div className="space-y-3">
      <LiveScanView key={round} scanner={scanner} onDetected={onDetected} />
      <ScannerNotice scanner={scanner} />
      <Button
        variant={isScanning ? 'outline' : 'default'}
        disabled={isProcessing}
        onClick={takePhoto}
        className="w-full"
      >
        <Camera aria-hidden />
        Tomar foto
      </Button>
    </div>
  )
}
