import { chooseImages } from '@/lib/device/chooseImages'
import { fileFromBase64, toDataUrl } from '@/lib/device/image'
import type { PhoneShell } from '@/lib/device/shell'
import { removeStored, session, writeStored } from '@/lib/storage'

/** `file` is null for a picture that came as a data URL. */
export type Photo = { file: File | null; dataUrl: string }

const PENDING = 'barcode_scanner_pending'

/** One photo of the phone shell's camera, or null when the person closed it. */
export async function takeShellPhoto(shell: PhoneShell): Promise<Photo | null> {
  writeStored(PENDING, { timestamp: Date.now(), pending: true }, session)
  try {
    const photo = await shell.camera.photo({ from: 'camera', quality: 85, width: 1280 })
    if (!photo) return null
    return {
      file: fileFromBase64(photo.base64, `scan_${Date.now()}.jpg`, 'image/jpeg'),
      dataUrl: `data:image/jpeg;base64,${photo.base64}`,
    }
  } finally {
    removeStored(PENDING, session)
  }
}

export async function chooseBrowserPhoto(): Promise<File | null> {
  const [file] = await chooseImages({ camera: true })
  return file ?? null
}

export async function photoOf(file: File): Promise<Photo> {
  return { file, dataUrl: await toDataUrl(file) }
}

/** A photo taken earlier, from its address. */
export async function fetchPhoto(url: string): Promise<Photo> {
  if (url.startsWith('data:')) return { file: null, dataUrl: url }
  const response = await fetch(url).catch(() => null)
  if (!response?.ok) throw new Error('No se pudo cargar la imagen')
  const body = await response.blob()
  return photoOf(new File([body], 'evidence.jpg', { type: body.type || 'image/jpeg' }))
}
