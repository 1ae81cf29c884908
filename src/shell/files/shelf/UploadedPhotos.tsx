/*
 * Lays out the shelf's photos as numbered tiles and passes each action back to the caller, holding
 * no state itself. What isn't about a single photo, such as `label`, `error` and `onPick`, goes
 * unchanged to `PhotoTiles`.
 */
import type { ReactNode } from 'react'
import { PhotoTile, PhotoTiles } from '@/shell/files/PhotoGrid'
import { PhotoPicture } from '@/shell/files/shelf/PhotoPicture'
import type { UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'

type UploadedPhotosProps = {
  label: string
  required?: boolean
  addText?: string
  photos: readonly UploadedPhotoEntry[]
  error?: string
  onPick: (files: File[]) => void
  /**
   * Gets the position counted from 0, while the tile shows it from 1: removing "Foto 3" calls this
   * with 2.
   */
  onRemove: (index: number) => void
  onRetry: (photo: UploadedPhotoEntry) => void
  /** Beneath each picture. */
  caption?: (photo: UploadedPhotoEntry, index: number) => ReactNode
}

/** Photos that are uploaded as soon as they are picked. */
export function UploadedPhotos({ photos, onRemove, onRetry, caption, ...tiles }: UploadedPhotosProps) {
  return (
    <PhotoTiles {...tiles}>
      {photos.map((photo, index) => (
        <PhotoTile
          key={photo.key}
          place={index + 1}
          onRemove={() => onRemove(index)}
          caption={caption?.(photo, index)}
        >
          <PhotoPicture photo={photo} alt={`Foto ${index + 1}`} onRetry={() => onRetry(photo)} />
        </PhotoTile>
      ))}
    </PhotoTiles>
  )
}
