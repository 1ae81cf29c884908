/*
 * Gets a serial out of a photo that the form holds. A press on the button hands its photo to
 * `read`, which has the scanner look at it; the normalised serial then reaches `onRead` through
 * state and an effect, not straight from the scanner's callback. `reading` holds the key of the
 * photo at work: it turns that photo's icon into a spinner and, while set, disables each button
 * that is given it.
 */
import { LoaderCircle, ScanLine } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useBarcodeScanner } from '@/lib/device/useBarcodeScanner'
import { normaliseSerial } from '@/shell/codes/serials/serial'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { appToast } from '@/ui/toast'

/** Reads serials from photos that are in the form already, one at a time. */
export function useBarcodeFromPhoto(onRead: (serial: string) => void) {
  const scanner = useBarcodeScanner()
  const [reading, setReading] = useState<string>()
  const [found, setFound] = useState<string>()

  // Reading takes a while: what becomes of the serial depends on the form as it is by then.
  const take = useEffectEvent((serial: string) => {
    // Emptied so that the same serial can be read twice in a row: an unchanged `found` would not
    // run the effect again.
    setFound(undefined)
    onRead(serial)
  })
  useEffect(() => {
    if (found) take(found)
  }, [found])

  const read = async ({ key, file, url }: UploadedPhotoEntry) => {
    const address = file ? URL.createObjectURL(file) : url
    if (!address || reading) return
    setReading(key)
    const isRead = await scanner.scanExistingPhoto(address, barcode => setFound(normaliseSerial(barcode)))
    // Only an address made here is released, and not before the scan has ended, since the scanner
    // reads the picture from it.
    if (file) URL.revokeObjectURL(address)
    if (!isRead) {
      appToast.error('No se detectó código de barras. Asegúrate de que sea visible y esté enfocado.')
    }
    setReading(undefined)
  }
  return { reading, read }
}

type BarcodeButtonProps = {
  photo: UploadedPhotoEntry
  reading: string | undefined
  onPress: (photo: UploadedPhotoEntry) => void
}

export function BarcodeButton({ photo, reading, onPress }: BarcodeButtonProps) {
  if (!photo.file && !photo.url) return null
  return (
    <button
      type="button"
      title="Leer código de barras desde esta foto"
      disabled={reading !== undefined}
      onClick={() => onPress(photo)}
      className="flex min-h-8 items-center justify-center gap-1.5 rounded-md border border-border text-primary-ink text-xs disabled:opacity-60 max-phone:min-h-11"
    >
      {reading === photo.key ? (
        <LoaderCircle className="size-4 animate-spin" aria-hidden />
      ) : (
        <ScanLine className="size-4" aria-hidden />
      )}
      Barcode
    </button>
  )
}
