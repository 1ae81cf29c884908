import { useEffect, useRef, useState } from 'react'
import { attribute, type Surface } from '@/ui/richText/surface'

export type Uploading = {
  /** Stores a picture and answers with its address. Without it pictures are named by their address. */
  upload?: (file: File) => Promise<string>
  /** Told when the first upload starts and the last one ends: what is sent meanwhile lacks its pictures. */
  onUploading?: (running: boolean) => void
}

/** Pictures appear where the cursor was when they were chosen, however much is written meanwhile. */
export function usePictures(surface: Surface | null, { upload, onUploading }: Uploading) {
  const [running, setRunning] = useState(0)
  const [failed, setFailed] = useState<string | null>(null)
  const isRunning = running > 0
  const told = useRef(false)
  useEffect(() => {
    if (told.current === isRunning) return
    told.current = isRunning
    onUploading?.(isRunning)
  }, [isRunning])

  const store = async (file: File, surface: Surface, upload: (file: File) => Promise<string>) => {
    const place = surface.keepPlace()
    setRunning(running => running + 1)
    try {
      const address = await upload(file)
      const picture = `<img src="${attribute(address)}" alt="${attribute(file.name)}">`
      if (!place.insertHtml(picture)) setFailed(file.name)
    } catch {
      setFailed(file.name)
    }
    place.letGo()
    setRunning(running => running - 1)
  }

  /** Answers whether there was anything for it among the files. */
  const add = (files: FileList | null | undefined): boolean => {
    const pictures = [...(files ?? [])].filter(({ type }) => type.startsWith('image/'))
    if (!upload || !surface || pictures.length === 0) return false
    setFailed(null)
    for (const picture of pictures) void store(picture, surface, upload)
    return true
  }
  return { running, failed, add }
}
