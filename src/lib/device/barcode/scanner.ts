import { createRef } from 'react'
import { readByConsensus } from '@/lib/device/barcode/consensus'
import { enhanceImage, invertImage } from '@/lib/device/barcode/filters'
import { findCodeInView, openViewReader, readFrames } from '@/lib/device/barcode/frames'
import { readWithDetector } from '@/lib/device/barcode/localReaders'
import { chooseBrowserPhoto, fetchPhoto, photoOf, takeShellPhoto } from '@/lib/device/barcode/photos'
import type { BarcodeRead, Confidence } from '@/lib/device/barcode/read'
import { hasCamera, showRearCamera } from '@/lib/device/barcode/rearCamera'
import { readWithServerPipeline } from '@/lib/device/barcode/serverPipeline'
import { checkShellScanner, type ModuleStatus, scanInShell } from '@/lib/device/barcode/shellScanner'
import { messageOf } from '@/lib/device/failure'
import { isHandheld } from '@/lib/device/handheld'
import { toJpegUrl } from '@/lib/device/image'
import { type PhoneShell, phoneShell } from '@/lib/device/shell'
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

/** The live view reports the bare text; every other way adds what it knows. */
export type OnDetected = (
  barcode: string,
  photo?: File | null,
  modelo?: string | null,
  confianza?: Confidence | null,
  series?: string[],
) => void

export type Scanner = ReturnType<typeof createScanner>

const STOPPED = { isScanning: false, scanMode: null } as const
const FOUND_VIBRATION = [100, 50, 100]

/** All ways to read a code on this device. What happens is told through `update`; no operation fails outward. */
export function createScanner(update: (change: Partial<ScannerState>) => void) {
  const containerId = newContainerId()
  const nativeVideoRef = createRef<HTMLVideoElement>()
  let liveView = new AbortController()
  let nativeStream = new AbortController()

  const report = (
    onDetected: OnDetected,
    { barcode, modelo, confianza, series }: BarcodeRead,
    photo: File | null,
  ) => {
    vibrateBrowser(FOUND_VIBRATION)
    onDetected(barcode, photo, modelo, confianza, series)
    return true
  }

  const attempt = async (failedText: string, work: () => Promise<boolean>): Promise<boolean> => {
    try {
      return await work()
    } catch (failure) {
      update({ error: messageOf(failure, failedText) })
      return false
    }
  }

  const processing = async (failedText: string, work: () => Promise<boolean>): Promise<boolean> => {
    update({ isProcessing: true, error: null })
    const found = await attempt(failedText, work)
    update({ isProcessing: false })
    return found
  }

  const nothingFound = (advice: string) => {
    update({ error: `No se detectó código de barras. ${advice}` })
    return false
  }

  const readShellPhoto = (shell: PhoneShell, onDetected: OnDetected) =>
    processing('Error al escanear', async () => {
      const photo = await takeShellPhoto(shell)
      if (!photo) return false
      const read = await readByConsensus(photo.file, photo.dataUrl, readWithServerPipeline)
      if (!read) return nothingFound('Intenta acercar más la cámara al código.')
      return report(onDetected, read, photo.file)
    })

  const readBrowserPhoto = async (onDetected: OnDetected) => {
    const file = await chooseBrowserPhoto()
    if (!file) return false
    return processing('Error al procesar la imagen', async () => {
      const { dataUrl } = await photoOf(file)
      const read = await readByConsensus(file, dataUrl, readWithServerPipeline)
      if (!read) return nothingFound('Intenta con mejor iluminación o más cerca.')
      return report(onDetected, read, file)
    })
  }

  const readNewPhoto = (onDetected: OnDetected) => {
    const shell = phoneShell()
    return shell ? readShellPhoto(shell, onDetected) : readBrowserPhoto(onDetected)
  }

  const scanWithPhoto = (onDetected: OnDetected) => {
    update({ error: null, scanMode: 'photo' })
    return attempt('Error al capturar foto', () => readNewPhoto(onDetected))
  }

  const scanExistingPhoto = (url: string, onDetected: OnDetected) =>
    processing('Error al procesar la imagen', async () => {
      const { file, dataUrl } = await fetchPhoto(url)
      const enhanced = await enhanceImage(dataUrl)
      const read =
        (await readWithDetector(file, enhanced)) ??
        (await readWithServerPipeline(enhanced)) ??
        (await readNegativeOnServer(enhanced))
      if (!read) return nothingFound('Asegúrate de que sea visible y esté enfocado.')
      return report(onDetected, read, file)
    })

  const stopNativeStream = () => nativeStream.abort()

  const stopScanning = () => {
    liveView.abort()
    stopNativeStream()
    update(STOPPED)
  }

  const startStreamScanning = async (onDetected: OnDetected): Promise<boolean> => {
    liveView.abort()
    liveView = new AbortController()
    const { signal } = liveView
    update({ error: null, isScanning: true, scanMode: 'stream' })
    try {
      const video = addVideo(containerId, signal)
      const shape = { width: { ideal: 1280 }, aspectRatio: { ideal: isHandheld() ? 1.777 : 1.333 } }
      const [readView] = await Promise.all([openViewReader(), showRearCamera(video, signal, shape)])
      if (signal.aborted) return false
      void findCodeInView(video, readView, signal).then(text => {
        if (text === null) return
        vibrateBrowser(FOUND_VIBRATION)
        stopScanning()
        onDetected(text)
      })
      return true
    } catch (failure) {
      if (signal.aborted) return false
      liveView.abort()
      update({ ...STOPPED, error: messageOf(failure, 'Error al iniciar la cámara') })
      return false
    }
  }

  const startNativeStreamScanning = async (onDetected: OnDetected): Promise<boolean> => {
    nativeStream.abort()
    nativeStream = new AbortController()
    const { signal } = nativeStream
    update({ error: null })
    try {
      const video = nativeVideoRef.current
      if (!video) throw new Error()
      await showRearCamera(video, signal, { width: { ideal: 1280 }, height: { ideal: 720 } })
      if (signal.aborted) return false
      update({ isScanning: true, scanMode: 'native-stream' })
      void readFrames(video, signal).then(read => {
        if (!read) return
        stopNativeStream()
        update(STOPPED)
        report(onDetected, read, null)
      })
      return true
    } catch (failure) {
      update({ error: messageOf(failure, 'Error al iniciar la cámara') })
      return false
    }
  }

  const startShellScanning = async (onDetected: OnDetected): Promise<boolean> => {
    const shell = phoneShell()
    if (!shell) return scanWithPhoto(onDetected)
    update({ error: null, isScanning: true, scanMode: 'stream' })
    const scan = await scanInShell(shell, showModuleStatus)
    update(STOPPED)
    if (scan.outcome === 'read') {
      const barcode = scan.value.toUpperCase()
      return report(onDetected, { barcode, series: [barcode], modelo: null, confianza: 'ALTA' }, null)
    }
    if (scan.outcome === 'unavailable') await readShellPhoto(shell, onDetected)
    if (scan.outcome === 'failed') update({ error: scan.error })
    return false
  }

  const showModuleStatus = (mlKitStatus: ModuleStatus) =>
    update({
      mlKitStatus,
      mlKitInstallingMsg:
        mlKitStatus === 'installing' ? 'Descargando módulo de escaneo desde Google Play…' : null,
    })

  const startScanning = async (onDetected: OnDetected, preferStream = false): Promise<void> => {
    update({ error: null })
    if (preferStream && (await hasCamera())) {
      await startStreamScanning(onDetected)
      return
    }
    update({ scanMode: 'photo' })
    await attempt('Error al iniciar el scanner', () => readNewPhoto(onDetected))
  }

  return {
    containerId,
    nativeVideoRef,
    startScanning,
    startStreamScanning,
    startNativeStreamScanning,
    startShellScanning,
    scanWithPhoto,
    scanExistingPhoto,
    stopScanning,
    stopNativeStream,
    clearError: () => update({ error: null }),
    checkShell: async (shell: PhoneShell) => {
      update({ mlKitStatus: 'checking' })
      update({ mlKitStatus: await checkShellScanner(shell) })
    },
  }
}

async function readNegativeOnServer(dataUrl: string): Promise<BarcodeRead | null> {
  const negative = await invertImage(dataUrl)
  return negative && readWithServerPipeline(toJpegUrl(negative, 0.85))
}

let lastContainer = 0

/** Several fields of a page may be born in the same millisecond: each needs an element of its own. */
function newContainerId(): string {
  lastContainer = Math.max(Date.now(), lastContainer + 1)
  return `scanner-${lastContainer}`
}

/** Puts a video that fills its container there until the signal ends it. */
function addVideo(containerId: string, signal: AbortSignal): HTMLVideoElement {
  const container = document.getElementById(containerId)
  if (!container) throw new Error()
  const video = document.createElement('video')
  video.muted = true
  video.playsInline = true
  video.style.cssText = 'display:block;width:100%;height:100%;object-fit:cover'
  container.replaceChildren(video)
  signal.addEventListener('abort', () => video.remove(), { once: true })
  return video
}
