import { detectValues, frameDetector } from '@/lib/device/barcode/browserDetector'
import { readCodes } from '@/lib/device/barcode/codeReader'
import { type BarcodeRead, localRead } from '@/lib/device/barcode/read'
import { readWithServerPipeline } from '@/lib/device/barcode/serverPipeline'
import { pause } from '@/lib/device/barcode/waiting'
import { draw, type Size, toJpegUrl } from '@/lib/device/image'

const FRAME_MS = 1000 / 20
const SERVER_FIRST_MS = 1500
const SERVER_NEXT_MS = 2500

/** The part of the view in which codes are looked for. */
export const SCAN_BOX = { width: 0.9, height: 0.45 }

/** The first code inside the scan box, as it is written. Null when the signal ends the search. */
export async function findCodeInView(video: HTMLVideoElement, signal: AbortSignal): Promise<string | null> {
  const detector = await frameDetector()
  return firstResult(
    signal,
    () => pause(FRAME_MS, signal),
    async () => {
      const box = hasFrame(video) && cutScanBox(video)
      if (!box) return null
      const values = detector
        ? await detectValues(detector, box)
        : await readCodes(box.getContext('2d')!.getImageData(0, 0, box.width, box.height))
      return values[0] || null
    },
  )
}

/** The first read of whole frames: by the browser's detector, or by the server at its slower pace. */
export async function readFrames(video: HTMLVideoElement, signal: AbortSignal): Promise<BarcodeRead | null> {
  const detector = await frameDetector()
  if (detector) {
    return firstResult(signal, nextFrame, async () =>
      hasFrame(video) ? localRead(await detectValues(detector, draw(video, videoSize(video)))) : null,
    )
  }
  let wait = SERVER_FIRST_MS
  return firstResult(
    signal,
    () => pause(wait, signal),
    async () => {
      wait = SERVER_NEXT_MS
      return hasFrame(video) ? readWithServerPipeline(toJpegUrl(draw(video, videoSize(video)), 0.85)) : null
    },
  )
}

/** One attempt at a time. A failed one counts as nothing found. */
async function firstResult<Result>(
  signal: AbortSignal,
  nextTurn: () => Promise<unknown>,
  attempt: () => Promise<Result | null>,
): Promise<Result | null> {
  while (!signal.aborted) {
    await nextTurn()
    if (signal.aborted) break
    const result = await attempt().catch(() => null)
    if (result && !signal.aborted) return result
  }
  return null
}

const nextFrame = () => new Promise(requestAnimationFrame)

const videoSize = (video: HTMLVideoElement): Size => ({ width: video.videoWidth, height: video.videoHeight })

const hasFrame = (video: HTMLVideoElement) =>
  video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA && video.videoWidth > 0

function cutScanBox(video: HTMLVideoElement): HTMLCanvasElement {
  const { x, y, width, height } = scanBoxInVideo(
    { width: video.clientWidth, height: video.clientHeight },
    videoSize(video),
  )
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  canvas.getContext('2d')!.drawImage(video, x, y, width, height, 0, 0, width, height)
  return canvas
}

/** Where the scan box of the view lies in the video, which covers the view and may hang over its edges. */
export function scanBoxInVideo(view: Size, video: Size) {
  const scale = Math.max(view.width / video.width, view.height / video.height) || 1
  const width = Math.floor((view.width / scale) * SCAN_BOX.width)
  const height = Math.floor((view.height / scale) * SCAN_BOX.height)
  return {
    x: Math.round((video.width - width) / 2),
    y: Math.round((video.height - height) / 2),
    width,
    height,
  }
}
