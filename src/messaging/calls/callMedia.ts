import type { CallKind } from '@/messaging/model/chatCalls'

const SOUND = { echoCancellation: true, noiseSuppression: true, autoGainControl: true }
const PICTURE = { width: { ideal: 1280 }, height: { ideal: 720 }, facingMode: 'user' }

/** The microphone, and for video the camera. Without a camera one can still be heard; without a microphone there is no call. */
export async function openMedia(kind: CallKind): Promise<MediaStream | null> {
  const wanted = kind === 'video' ? [{ audio: SOUND, video: PICTURE }, { audio: SOUND }] : [{ audio: SOUND }]
  for (const constraints of wanted) {
    try {
      return await navigator.mediaDevices.getUserMedia(constraints)
    } catch {
      // Browsers don't say reliably which of the two was missing.
    }
  }
  return null
}

export async function openCamera(): Promise<MediaStreamTrack | null> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ video: PICTURE })
    return stream.getVideoTracks()[0] ?? null
  } catch {
    return null
  }
}

export function closeMedia(stream: MediaStream | null | undefined): void {
  for (const track of stream?.getTracks() ?? []) track.stop()
}
