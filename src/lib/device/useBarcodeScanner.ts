/*
 * Joins a scanner object to React state: the scanner reports partial changes, which are merged
 * over the idle state and returned beside its operations. The shell check runs after mounting when
 * a phone shell exists, and stays out of what callers get.
 */
import { useEffect, useState } from 'react'
import { createScanner } from '@/lib/device/barcode/scanner'
import type { ScannerState } from '@/lib/device/barcode/scannerState'
import { isHandheld } from '@/lib/device/handheld'
import { phoneShell } from '@/lib/device/shell'

export type { OnDetected } from '@/lib/device/barcode/scannerState'

const IDLE: ScannerState = {
  isScanning: false,
  isProcessing: false,
  error: null,
  scanMode: null,
  mlKitStatus: 'unknown',
  mlKitInstallingMsg: null,
}

/** Reads barcodes and QR codes in every way the device allows. Cameras close when the component goes. */
export function useBarcodeScanner() {
  const [state, setState] = useState(IDLE)
  // The lazy initializer keeps one scanner for all renders. The updater merges into the newest
  // state, so quick successive changes don't undo each other.
  const [scanner] = useState(() => createScanner(change => setState(current => ({ ...current, ...change }))))
  const { checkShell, ...operations } = scanner
  const shell = phoneShell()

  useEffect(() => {
    if (shell) void checkShell(shell)
  }, [shell, checkShell])

  useEffect(() => scanner.stopScanning, [scanner])

  const inShell = shell !== null
  return {
    ...state,
    ...operations,
    startShellMLKitScanning: operations.startShellScanning,
    isMobile: isHandheld(),
    isShellNative: inShell,
    isNativeShell: inShell,
    isShellAvailable: inShell,
  }
}

export type BarcodeScanner = ReturnType<typeof useBarcodeScanner>
