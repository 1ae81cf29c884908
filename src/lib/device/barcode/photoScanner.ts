/*
 * Gets a photo from the phone shell, the browser or an address, reads it, and tells the outcome
 * through `update` and `onDetected`. New photos go to `readByConsensus`, while an existing one is
 * enhanced and passed from reader to reader until one succeeds. `attempt` turns a failure into an
 * error text and false, and `processing` adds the busy flag around it. A person who takes or
 * chooses no photo gets false without an error.
 */
import { readByConsensus } from '@/lib/device/barcode/consensus'
import { enhanceImage, invertImage } from '@/lib/device/barcode/filters'
import { readWithDetector } from '@/lib/device/barcode/localReaders'
import { chooseBrowserPhoto, fetchPhoto, photoOf, takeShellPhoto } from '@/lib/device/barcode/photos'
import { type BarcodeRead, nothingRead } from '@/lib/device/barcode/read'
import { type OnDetected, reportRead, type UpdateState } from '@/lib/device/barcode/scannerState'
import { readWithServerPipeline } from '@/lib/device/barcode/serverPipeline'
import { messageOf } from '@/lib/device/failure'
import { toJpegUrl } from '@/lib/device/image'
import { type PhoneShell, phoneShell } from '@/lib/device/shell'

/** Reads codes from photos, new ones and those taken before. Each operation tells whether it read one. */
export function createPhotoScanner(update: UpdateState) {
  const attempt = async (failedText: string, work: () => Promise<boolean>): Promise<boolean> => {
    try {
      // Without `await` here a rejection would pass by the `catch` and reach the caller.
      return await work()
    } catch (failure) {
      update({ error: messageOf(failure, failedText) })
      return false
    }
  }

  const processing = async (failedText: string, work: () => Promise<boolean>): Promise<boolean> => {
    update({ isProcessing: true, error: null })
    const found = await attempt(failedText, work)
    // Reached after a failure too, since `attempt` has already caught what `work` threw.
    update({ isProcessing: false })
    return found
  }

  const nothingFound = (advice: string) => {
    update({ error: nothingRead(advice) })
    return false
  }

  const readShellPhoto = (shell: PhoneShell, onDetected: OnDetected) =>
    processing('Error al escanear', async () => {
      const photo = await takeShellPhoto(shell)
      if (!photo) return false
      const read = await readByConsensus(photo.file, photo.dataUrl, readWithServerPipeline)
      if (!read) return nothingFound('Intenta acercar más la cámara al código.')
      return reportRead(onDetected, read, photo.file)
    })

  const readBrowserPhoto = async (onDetected: OnDetected) => {
    // Choosing happens before `processing`, so the busy flag stays off while the person picks a
    // photo. A failure at this point is caught by the `attempt` in `scanWithPhoto`.
    const file = await chooseBrowserPhoto()
    if (!file) return false
    return processing('Error al procesar la imagen', async () => {
      const { dataUrl } = await photoOf(file)
      const read = await readByConsensus(file, dataUrl, readWithServerPipeline)
      if (!read) return nothingFound('Intenta con mejor iluminación o más cerca.')
      return reportRead(onDetected, read, file)
    })
  }

  const scanWithPhoto = (onDetected: OnDetected, failedText = 'Error al capturar foto') => {
    update({ error: null, scanMode: 'photo' })
    const shell = phoneShell()
    return attempt(failedText, () =>
      shell ? readShellPhoto(shell, onDetected) : readBrowserPhoto(onDetected),
    )
  }

  const scanExistingPhoto = (url: string, onDetected: OnDetected) =>
    processing('Error al procesar la imagen', async () => {
      const { file, dataUrl } = await fetchPhoto(url)
      const enhanced = await enhanceImage(dataUrl)
      // Each reader runs only if the one before gave null, so the server is asked only after the
      // detector fails. The detector reads the original file where there is one and uses the
      // enhanced picture for its negative; a data URL has no file, so there it reads the enhanced
      // picture itself.
      const read =
        (await readWithDetector(file, enhanced)) ??
        (await readWithServerPipeline(enhanced)) ??
        (await readNegativeOnServer(enhanced))
      if (!read) return nothingFound('Asegúrate de que sea visible y esté enfocado.')
      return reportRead(onDetected, read, file)
    })

  return { readShellPhoto, scanWithPhoto, scanExistingPhoto }
}

async function readNegativeOnServer(dataUrl: string): Promise<BarcodeRead | null> {
  const negative = await invertImage(dataUrl)
  // A picture that can't be drawn has no negative, and then no request is made.
  return negative && readWithServerPipeline(toJpegUrl(negative, 0.85))
}
