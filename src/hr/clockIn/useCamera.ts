/*
 * Gets photos as File objects from one of two sources, chosen once by whether a shell surrounds
 * the page. Photos from the shell arrive as base64 and are turned into files; those from the
 * browser are passed on untouched. Both ways run through one guard that turns errors into null, so
 * callers need to handle only a missing photo.
 */
import { useState } from 'react'
import { chooseImages } from '@/lib/device/chooseImages'
import { fileFromBase64 } from '@/lib/device/image'
import { type CameraPermissions, phoneShell } from '@/lib/device/shell'
import { appToast } from '@/ui/toast'

const QUALITY = 90
/**
 * Goes by the wording of the message, in upper or lower case; anything thrown that isn't an Error
 * counts as a true failure.
 */
const wasCancelled = (failure: unknown) => failure instanceof Error && /cancelled/i.test(failure.message)

/** Nothing when its person changed their mind; a true failure is told. */
async function orNothing<Result>(take: () => Promise<Result | null>, complaint: string) {
  try {
    return await take()
  } catch (failure) {
    // Awaiting take() inside the try is what brings its rejections here.
    if (!wasCancelled(failure)) appToast.error(complaint)
    return null
  }
}

/** Photos of the phone's camera or library: through the shell around the page, or the browser's own chooser. */
export function useCamera() {
  // phoneShell is passed as initializer, so it runs on mounting and its answer stays for the
  // component's life.
  const [shell] = useState(phoneShell)

  const selectFromGallery = (multiple = false, useCamera = false): Promise<File | File[] | null> =>
    orNothing(async () => {
      if (!shell) {
        const files = await chooseImages({ multiple, camera: useCamera })
        if (files.length === 0) return null
        return multiple ? files : files[0]!
      }
      const photo = await shell.camera.photo({ from: useCamera ? 'camera' : 'gallery', quality: QUALITY })
      if (!photo) return null
      const name = `foto_${Date.now()}.${photo.format}`
      const file = fileFromBase64(photo.base64, name, `image/${photo.format}`)
      // The shell gives one photo even when several are asked for; the array keeps the shape that
      // the caller expects.
      return multiple ? [file] : file
    }, 'No se pudo acceder a la galería')

  const takePicture = async (): Promise<File | null> => {
    // The cast holds because multiple is false, which never yields an array.
    if (!shell) return (await selectFromGallery(false, true)) as File | null
    return orNothing(async () => {
      const photo = await shell.camera.photo({ from: 'camera', quality: QUALITY })
      return photo && fileFromBase64(photo.base64, `foto_${Date.now()}.jpg`, 'image/jpeg')
    }, 'No se pudo acceder a la cámara')
  }

  const requestCameraPermissions = async (): Promise<boolean> => {
    if (!shell) return true
    // A request that fails counts as not granted.
    const answer = await shell.camera.requestPermissions().catch(() => null)
    return answer?.camera === 'granted' && answer.photos === 'granted'
  }

  const checkCameraPermissions = async (): Promise<CameraPermissions> => {
    // A browser has nothing to ask beforehand, so neither answer is given yet.
    if (!shell) return { camera: 'prompt', photos: 'prompt' }
    return shell.camera.permissions().catch(() => ({ camera: 'denied', photos: 'denied' }) as const)
  }

  return {
    takePicture,
    selectFromGallery,
    requestCameraPermissions,
    checkCameraPermissions,
    isNativeShell: shell !== null,
  }
}
