import { useEffect, useEffectEvent } from 'react'
import { comprimirImagen } from '@/lib/device/comprimirImagen'

/** Photos that are small already: made so here, or not worth another try. */
const small = new WeakSet<File>()

/** Makes a chosen photo small and hands it on, or null when the device can't open it. Nothing comes once it was replaced. */
export function useCompressed(photo: File | null, onEnd: (small: File | null) => void): void {
  const end = useEffectEvent((result: File | null) => {
    if (result) small.add(result)
    if (result !== photo) onEnd(result)
  })
  useEffect(() => {
    if (!photo || small.has(photo)) return
    let isWanted = true
    comprimirImagen(photo).then(
      jpeg => isWanted && end(jpeg.size < photo.size ? jpeg : photo),
      () => isWanted && end(null),
    )
    return () => {
      isWanted = false
    }
  }, [photo])
}
