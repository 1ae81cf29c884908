import type { BarcodeRead, Confidence } from '@/lib/device/barcode/read'
import type { ModuleStatus } from '@/lib/device/barcode/shellScanner'
import { vibrateBrowser } from '@/lib/device/useHaptics'

export type ScannerState = {
  /** A camera is being read live. */
  isScanning: boolean
  /** A photo is being read. */
  isProcessing: boolean
  /** A text for the user, or the code MLKIT_INSTALL_FAILED. */
  error: string | null
  scanMode: 'stream' | 'native-stream' | 'photo' | null
  /** The phone shell's own scanner; unknown in a browser. */
  mlKitStatus: ModuleStatus | 'checking' | 'unknown'
  mlKitInstallingMsg: string | null
}

export type UpdateState = (change: Partial<ScannerState>) => void

export const STOPPED = { isScanning: false, scanMode: null } as const

/** The live view reports the bare text; every other way adds what it knows. */
export type OnDetected = (
  barcode: string,
  photo?: File | null,
  modelo?: string | null,
  confianza?: Confidence | null,
  series?: string[],
) => void

export const vibrateForRead = () => vibrateBrowser([100, 50, 100])

export function reportRead(onDetected: OnDetected, read: BarcodeRead, photo: File | null = null): true {
  vibrateForRead()
  onDetected(read.barcode, photo, read.modelo, read.confianza, read.series)
  return true
}
