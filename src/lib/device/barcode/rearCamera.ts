import { nameOf } from '@/lib/device/failure'

const REFUSALS: Record<string, string> = {
  NotAllowedError: 'Permiso de cámara denegado. Permite el acceso en tu navegador.',
  NotFoundError: 'No se encontró cámara trasera. Usa captura de foto.',
}

/**
 * Shows the rear camera in a video element until the signal ends it. A camera that opens after that is closed at once.
 * Fails with a text for the user where there is one.
 */
export async function showRearCamera(
  video: HTMLVideoElement,
  signal: AbortSignal,
  wishes: MediaTrackConstraints,
): Promise<void> {
  const stream = await openRearCamera(wishes)
  const close = () => {
    closeCamera(stream)
    video.srcObject = null
  }
  if (signal.aborted) return close()
  signal.addEventListener('abort', close, { once: true })
  video.srcObject = stream
  // Where the browser refuses to play by itself, the frames arrive with the next touch.
  await video.play().catch(() => {})
}

/** Whether a camera can be opened right now. */
export async function hasCamera(): Promise<boolean> {
  try {
    closeCamera(await openRearCamera())
    return true
  } catch {
    return false
  }
}

async function openRearCamera(wishes: MediaTrackConstraints = {}): Promise<MediaStream> {
  if (!navigator.mediaDevices?.getUserMedia) {
    throw new Error('Tu navegador no soporta acceso a cámara en tiempo real.')
  }
  try {
    return await navigator.mediaDevices.getUserMedia({
      video: { facingMode: { ideal: 'environment' }, ...wishes },
    })
  } catch (failure) {
    throw new Error(REFUSALS[nameOf(failure)] ?? (failure as Error).message)
  }
}

function closeCamera(stream: MediaStream) {
  for (const track of stream.getTracks()) track.stop()
}
