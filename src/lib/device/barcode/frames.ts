import { detectValues, frameDetector } from '@/lib/device/barcode/browserDetector'
import { loadCodeReader, readCodes } from '@/lib/device/barcode/codeReader'
import { type BarcodeRead, localRead } from '@/lib/device/barcode/read'
import { readWithServerPipeline } from '@/lib/device/barcode/serverPipeline'
import { pause } from '@/lib/device/barcode/waiting'
import { pixelsOf, type Size, toJpegUrl } from '@/lib/device/image'

const FRAME_MS = 1000 / 20
const SERVER_FIRST_MS = 1500
const SERVER_NEXT_MS = 2500

/** The part of the view in which codes are looked for. */
export const SCAN_BOX = { width: 0.9, height: 0.45 }

type Area = Size & { x: number; y: number }
type ViewReader = (frame: HTMLCanvasElement) => Promise<string[]>

/** The browser's detector, or the client's own reader, which loads while the camera opens. */
export async function openViewReader(): Promise<ViewReader> {
  const detector = await frameDetector()
  if (detector) return frame => detectValues(detector, frame)
  loadCodeReader()
  return frame => readCodes(pixelsOf(frame))
}

/** The first code inside the scan box, as it is written. Null when the signal ends the search. */
export function findCodeInView(
  video: HTMLVideoElement,
  readFrame: ViewReader,
  signal: AbortSignal,
): Promise<string | null> {
  const copy = frameCopier(video)
  const nextTurn = () => pause(FRAME_MS, signal)
  return firstResult(video, signal, nextTurn, async () => {
    const view = { width: video.clientWidth, height: video.clientHeight }
    const [text] = await readFrame(copy(scanBoxInVideo(view, sizeOfVideo(video))))
    return text || null
  })
}

/** The first read of whole frames: by the browser's detector, or by the server at its slower pace. */
export async function readFrames(video: HTMLVideoElement, signal: AbortSignal): Promise<BarcodeRead | null> {
  const detector = await frameDetector()
  const copy = frameCopier(video)
  const wholeFrame = () => copy({ x: 0, y: 0, ...sizeOfVideo(video) })
  if (detector) {
    const nextTurn = () => new Promise(requestAnimationFrame)
    return firstResult(video, signal, nextTurn, async () =>
      localRead(await detectValues(detector, wholeFrame())),
    )
  }
  let wait = SERVER_FIRST_MS
  const nextTurn = async () => {
    await pause(wait, signal)
    wait = SERVER_NEXT_MS
  }
  return firstResult(video, signal, nextTurn, () => readWithServerPipeline(toJpegUrl(wholeFrame(), 0.85)))
}

/** One attempt at a time. A failed one counts as nothing found. */
async function firstResult<Result>(
  video: HTMLVideoElement,
  signal: AbortSignal,
  nextTurn: () => Promise<unknown>,
  attempt: () => Promise<Result | null>,
): Promise<Result | null> {
  while (!signal.aborted) {
    await nextTurn()
    if (signal.aborted || !hasFrame(video)) continue
    const result = await attempt().catch(() => null)
    if (result && !signal.aborted) return result
  }
  return null
}

const sizeOfVideo = (video: HTMLVideoElement): Size => ({
  width: video.videoWidth,
  height: video.videoHeight,
})

const hasFrame = (video: HTMLVideoElement) =>
  video.readyState >= HTMLMediaElement.HAVE_CURRENT_DATA && video.videoWidth > 0

/** Copies parts of the video, always into the same canvas: phones run out of memory for new ones. */
function frameCopier(video: HTMLVideoElement) {
  const canvas = document.createElement('canvas')
  return ({ x, y, width, height }: Area): HTMLCanvasElement => {
    canvas.width = width
    canvas.height = height
    canvas.getContext('2d')!.drawImage(video, x, y, width, height, 0, 0, width, height)
    return canvas
  }
}

/** Where the scan box of the view lies in the video, which covers the view and may hang over its edges. */
export function scanBoxInVideo(view: Size, video: Size): Area {
  const scale = Math.max(view.width / video.width, view.height / video.height)
  const width = Math.floor((view.width / scale) * SCAN_BOX.width)
  const height = Math.floor((view.height / scale) * SCAN_BOX.height)
  return {
    x: Math.round((video.width - width) / 2),
    y: Math.round((video.height - height) / 2),
    width,
    height,
  }
}
