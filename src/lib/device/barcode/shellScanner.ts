/*
 * Drives the phone's own scanner through a fixed sequence: check support, install the module if it
 * is lacking, ask for the camera, then scan. Each step can end the sequence with an outcome, and
 * thrown failures become a failed outcome too, so callers handle results rather than exceptions.
 * Status changes reach the caller only while a module is being installed.
 */
import { DEVICE_SETTINGS_NAME } from '@/lib/brand'
import { messageOf } from '@/lib/device/failure'
import type { PhoneShell, ShellScan, StopListening } from '@/lib/device/shell'

const INSTALL_PATIENCE_MS = 90_000

export type ModuleStatus = 'ready' | 'needs-install' | 'installing' | 'unavailable'
type ScanOutcome = ShellScan | { outcome: 'failed'; error: string }

/** Reads one code with the phone's own scanner, after installing what it needs. Never fails. */
export async function scanInShell(
  shell: PhoneShell,
  onModuleStatus: (status: ModuleStatus) => void,
): Promise<ScanOutcome> {
  const { codeScanner } = shell
  try {
    const status = await checkShellScanner(shell)
    if (status === 'unavailable') return { outcome: 'unavailable' }
    if (status === 'needs-install') {
      onModuleStatus('installing')
      const installed = await installModule(shell)
      onModuleStatus(installed ? 'ready' : 'unavailable')
      if (!installed) return { outcome: 'failed', error: 'MLKIT_INSTALL_FAILED' }
    }
    // Only a clear refusal stops here; any other answer goes on to the scan.
    if ((await codeScanner.requestPermission()) === 'denied') {
      const path = ['Configuración', 'Apps', DEVICE_SETTINGS_NAME, 'Permisos', 'Cámara'].join(' → ')
      return { outcome: 'failed', error: `Permiso de cámara denegado. Ve a ${path}.` }
    }
    return await codeScanner.scan()
  } catch (failure) {
    return { outcome: 'failed', error: messageOf(failure, 'Error al iniciar el scanner nativo') }
  }
}

export async function checkShellScanner({ codeScanner, platform }: PhoneShell): Promise<ModuleStatus> {
  try {
    if (!(await codeScanner.isSupported())) return 'unavailable'
    // On iOS the module is never asked about: support alone makes the scanner ready.
    return platform === 'ios' || (await codeScanner.hasModule()) ? 'ready' : 'needs-install'
  } catch {
    return 'unavailable'
  }
}

/** Lets Google Play install the scanner. False when it refuses, fails or takes too long. */
function installModule({ codeScanner }: PhoneShell): Promise<boolean> {
  return new Promise(resolve => {
    let stopListening: StopListening | undefined
    let finished = false
    const finish = (installed: boolean) => {
      finished = true
      clearTimeout(timer)
      stopListening?.()
      resolve(installed)
    }
    // The trailing false is handed to finish, so running out of time counts as not installed.
    const timer = setTimeout(finish, INSTALL_PATIENCE_MS, false)
    codeScanner
      .installModule(progress => progress !== 'installing' && finish(progress === 'installed'))
      .then(
        stop => {
          stopListening = stop
          // Progress or the timer may finish before the listener's stop function arrives; finish
          // then had nothing to call, so the listener is removed here.
          if (finished) stop()
        },
        () => finish(false),
      )
  })
}
