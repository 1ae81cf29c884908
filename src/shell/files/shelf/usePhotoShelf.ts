import { useEffect, useState, useSyncExternalStore } from 'react'
import { PhotoShelf, type PhotoWays, type UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'

/** The photos of one closing. `ways` stay those of the first time. */
export function usePhotoShelf(ways: PhotoWays, earlier: readonly UploadedPhotoEntry[] = []) {
  const [shelf] = useState(() => {
    const shelf = new PhotoShelf(ways)
    shelf.restore(earlier)
    return shelf
  })
  const photos = useSyncExternalStore(shelf.subscribe, shelf.read)
  useEffect(shelf.open, [shelf])
  return { shelf, photos }
}
