import { useEffect, useState } from 'react'
import { draw, loadImage, sizeOf, toJpegUrl } from '@/lib/device/image'

const asJpeg = async (address: string) => {
  const image = await loadImage(address)
  return toJpegUrl(draw(image, sizeOf(image)), 0.5)
}

/** The signature of the user's profile as a JPEG data URL, fetched while there still is a connection. */
export function useSavedSignature(address: string | null): string | null {
  const [signature, setSignature] = useState<string | null>(null)
  const isReady = address?.startsWith('data:image/jpeg') ?? false

  useEffect(() => {
    if (!address || isReady) return
    let left = false
    asJpeg(address).then(
      image => left || setSignature(image),
      () => undefined,
    )
    return () => {
      left = true
    }
  }, [address, isReady])

  return isReady ? address : signature
}
