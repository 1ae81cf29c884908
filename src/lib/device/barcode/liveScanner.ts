/*
 * Runs two kinds of camera search, each under its own AbortController. One adds a video to a
 * container and looks for a code inside the scan box; the other plays in the caller's video
 * element and reads whole frames. Aborting a controller closes its camera and ends its search, and
 * each start first aborts the previous search of its kind. The container or the video element must
 * be on the page before the matching start.
 */
import { createRef } from 'react'
import { findCodeInView, openViewReader, readFrames } from '@/lib/device/barcode/frames'
import { showRearCamera } from '@/lib/device/barcode/rearCamera'
import {
  type OnDetected,
  reportRead,
  STOPPED,
  type UpdateState,
  vibrateForRead,
} from '@/lib/device/barcode/scannerState'
import { messageOf } from '@/lib/device/failure'
import { isHandheld } from '@/lib/device/handheld'

const FAILED = 'Error al iniciar la cámara'

/** Reads codes from the rear camera while it shows its picture. Starting again or stopping closes the camera. */
export function createLiveScanner(update: UpdateState) {
  const containerId = newContainerId()
  const nativeVideoRef = createRef<HTMLVideoElement>()
  let view = new AbortController()
  let nativeStream = new AbortController()

  // Leaves the shown state alone; whoever needs it reset sends STOPPED as well.
  const stopNativeStream = () => nativeStream.abort()

  const stopScanning = () => {
    view.abort()
    stopNativeStream()
    update(STOPPED)
  }

  const startStreamScanning = async (onDetected: OnDetected): Promise<boolean> => {
    view.abort()
    view = new AbortController()
    // Held apart from `view`, which a later start may replace while this one is still waiting.
    const { signal } = view
    update({ isScanning: true, scanMode: 'stream' })
    try {
      const video = addVideo(containerId, signal)
      const shape = { width: { ideal: 1280 }, aspectRatio: { ideal: isHandheld() ? 1.777 : 1.333 } }
      const [readView] = await Promise.all([openViewReader(), showRearCamera(video, signal, shape)])
      // A stop or a newer start came while the camera was opening, and the state now belongs to
      // that one.
      if (signal.aborted) return false
      // Not awaited: true tells that the camera is running, and the code arrives later through
      // `onDetected`.
      void findCodeInView(video, readView, signal).then(text => {
        if (text === null) return
        vibrateForRead()
        // Stops before handing the code over, so that a handler which starts a new scan doesn't
        // have it ended here.
        stopScanning()
        onDetected(text)
      })
      return true
    } catch (failure) {
      if (signal.aborted) return false
      // Takes the video out of the container again and closes the camera if it had opened.
      view.abort()
      update({ ...STOPPED, error: messageOf(failure, FAILED) })
      return false
    }
  }

  /** Shows the camera in the caller's own video element, `nativeVideoRef`. */
  const startNativeStreamScanning = async (onDetected: OnDetected): Promise<boolean> => {
    nativeStream.abort()
    nativeStream = new AbortController()
    const { signal } = nativeStream
    update({ error: null })
    try {
      const video = nativeVideoRef.current
      if (!video) throw new Error(FAILED)
      await showRearCamera(video, signal, { width: { ideal: 1280 }, height: { ideal: 720 } })
      if (signal.aborted) return false
      update({ isScanning: true, scanMode: 'native-stream' })
      void readFrames(video, signal).then(read => {
        if (!read) return
        stopNativeStream()
        update(STOPPED)
        reportRead(onDetected, read)
      })
      return true
    } catch (failure) {
      update({ error: messageOf(failure, FAILED) })
      return false
    }
  }

  return {
    containerId,
    nativeVideoRef,
    startStreamScanning,
    startNativeStreamScanning,
    stopScanning,
    stopNativeStream,
  }
}

let lastContainer = 0

/** Several fields of a page may be born in the same millisecond: each needs an element of its own. */
function newContainerId(): string {
  // Two calls in millisecond 1000 get 1000 and 1001.
  lastContainer = Math.max(Date.now(), lastContainer + 1)
  return `scanner-${lastContainer}`
}

/** Puts a video that fills its container there until the signal ends it. */
function addVideo(containerId: string, signal: AbortSignal): HTMLVideoElement {
  const container = document.getElementById(containerId)
  if (!container) throw new Error(FAILED)
  const video = document.createElement('video')
  video.muted = true
  video.playsInline = true
  // `scanBoxInVideo` reckons with a video that covers its view; another `object-fit` would shift
  // the area searched away from the one shown.
  video.style.cssText = 'display:block;width:100%;height:100%;object-fit:cover'
  container.replaceChildren(video)
  signal.addEventListener('abort', () => video.remove(), { once: true })
  return video
}
