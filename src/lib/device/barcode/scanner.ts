/*
 * Joins live scanning, photos and the phone shell's scanner into one set of operations that share
 * a single `update`. Each start picks a way that the device offers and falls back to a photo where
 * live scanning isn't available. Codes go to `onDetected`, while progress and errors go to
 * `update`.
 */
import { createLiveScanner } from '@/lib/device/barcode/liveScanner'
import { createPhotoScanner } from '@/lib/device/barcode/photoScanner'
import { hasCamera } from '@/lib/device/barcode/rearCamera'
import { type OnDetected, reportRead, STOPPED, type UpdateState } from '@/lib/device/barcode/scannerState'
import { checkShellScanner, type ModuleStatus, scanInShell } from '@/lib/device/barcode/shellScanner'
import { type PhoneShell, phoneShell } from '@/lib/device/shell'

/** All ways to read a code on this device. What happens is told through `update`; no operation fails outward. */
export function createScanner(update: UpdateState) {
  const live = createLiveScanner(update)
  const { readShellPhoto, scanWithPhoto, scanExistingPhoto } = createPhotoScanner(update)

  const startScanning = async (onDetected: OnDetected, preferStream = false): Promise<void> => {
    update({ error: null })
    // `hasCamera` really opens the camera and closes it again, so it is asked only when the stream
    // is preferred.
    if (preferStream && (await hasCamera())) await live.startStreamScanning(onDetected)
    else await scanWithPhoto(onDetected, 'Error al iniciar el scanner')
  }

  const showModuleStatus = (mlKitStatus: ModuleStatus) =>
    update({
      mlKitStatus,
      mlKitInstallingMsg:
        mlKitStatus === 'installing' ? 'Descargando módulo de escaneo desde Google Play…' : null,
    })

  const startShellScanning = async (onDetected: OnDetected): Promise<boolean> => {
    const shell = phoneShell()
    if (!shell) return scanWithPhoto(onDetected)
    update({ error: null, isScanning: true, scanMode: 'stream' })
    const scan = await scanInShell(shell, showModuleStatus)
    // Scanning ends before the outcome is handled, so the photo taken instead or the error is
    // shown after this reset.
    update(STOPPED)
    if (scan.outcome === 'read') {
      // Capitals, as in the reads of the local readers.
      const barcode = scan.value.toUpperCase()
      return reportRead(onDetected, { barcode, series: [barcode], modelo: null, confianza: 'ALTA' })
    }
    if (scan.outcome === 'unavailable') await readShellPhoto(shell, onDetected)
    if (scan.outcome === 'failed') update({ error: scan.error })
    return false
  }

  return {
    ...live,
    startScanning,
    startShellScanning,
    // Takes the handler alone, so the error text stays an internal choice.
    scanWithPhoto: (onDetected: OnDetected) => scanWithPhoto(onDetected),
    scanExistingPhoto,
    clearError: () => update({ error: null }),
    checkShell: async (shell: PhoneShell) => {
      // Shown while the check below is still running.
      update({ mlKitStatus: 'checking' })
      update({ mlKitStatus: await checkShellScanner(shell) })
    },
  }
}
