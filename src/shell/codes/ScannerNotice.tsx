/*
 * Shows at most one notice about the scanner, picked by urgency.
 */
import type { BarcodeScanner } from '@/lib/device/useBarcodeScanner'
import { Alert } from '@/ui/Alert'

const INSTALL_FAILED =
  'No se pudo instalar el lector de códigos. Revisa tu conexión a Google Play o toma una foto del código.'

/** What the scanner is doing, or why it found nothing. */
export function ScannerNotice({ scanner }: { scanner: BarcodeScanner }) {
  const { error, isProcessing, mlKitInstallingMsg } = scanner
  // An error goes before installing, and that before reading a photo. Only the one known code is
  // translated; other errors are shown as they come.
  if (error) return <Alert tone="warning">{error === 'MLKIT_INSTALL_FAILED' ? INSTALL_FAILED : error}</Alert>
  if (mlKitInstallingMsg) return <Alert>{mlKitInstallingMsg}</Alert>
  return isProcessing ? <Alert>Leyendo la foto…</Alert> : null
}
