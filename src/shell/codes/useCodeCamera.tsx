/*
 * Picks the way to scan by device: the native shell scans by itself, elsewhere a dialog opens, and
 * both hand their codes to the same callback. The caller gets button and view apart, to place each
 * where it fits.
 */
import { ScanLine } from 'lucide-react'
import { useState } from 'react'
import { useBarcodeScanner } from '@/lib/device/useBarcodeScanner'
import { CodeButton } from '@/shell/codes/CodeLine'
import { ScanDialog } from '@/shell/codes/ScanDialog'
import { ScannerNotice } from '@/shell/codes/ScannerNotice'

/** The camera beside a field for codes: its button, and what shows beneath while it reads. */
export function useCodeCamera(onRead: (code: string) => void, disabled = false) {
  const [isOpen, setOpen] = useState(false)
  const scanner = useBarcodeScanner()
  // Trims the ends alone; case and inner signs stay.
  const read = (code: string) => onRead(code.trim())
  const scan = () => {
    scanner.clearError()
    if (scanner.isNativeShell) void scanner.startShellMLKitScanning(read)
    else setOpen(true)
  }
  // The notice gives way while the dialog is open.
  return {
    button: (
      <CodeButton label="Escanear código" disabled={disabled || scanner.isProcessing} onClick={scan}>
        <ScanLine aria-hidden />
      </CodeButton>
    ),
    view: isOpen ? (
      <ScanDialog open onOpenChange={setOpen} scanner={scanner} onDetected={read} />
    ) : (
      <ScannerNotice scanner={scanner} />
    ),
  }
}
