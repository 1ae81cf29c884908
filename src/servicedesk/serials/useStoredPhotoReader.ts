import { useRef, useState } from 'react'
import { useBarcodeScanner } from '@/lib/device/useBarcodeScanner'
import { storageUrl } from '@/lib/storageUrl'

type Found = { serie: string; modelo: string }

/** Reads serials from photos that were stored before, one after the other. Where there is none, nothing happens. */
export function useStoredPhotoReader() {
  const { scanExistingPhoto, isProcessing } = useBarcodeScanner()
  const [reading, setReading] = useState<string | null>(null)
  const question = useRef(0)

  const read = async (path: string, onFound: (found: Found) => void) => {
    const asked = ++question.current
    setReading(path)
    await scanExistingPhoto(storageUrl(path), (serie, _photo, modelo) => {
      if (asked === question.current) onFound({ serie, modelo: modelo ?? '' })
    })
    setReading(null)
  }

  return {
    /** For a `StoredPhoto`. */
    readerOf: (path: string, onFound: (found: Found) => void) => ({
      read: () => void read(path, onFound),
      reading: reading === path,
      busy: isProcessing || reading !== null,
    }),
    /** For when a serial is being typed: whatever is still read comes too late. */
    drop: () => {
      question.current++
    },
  }
}
