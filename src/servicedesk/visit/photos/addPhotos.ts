/*
 * Carries one pick from the shelf to the server, keeping a single loading toast up to date, and
 * sums up once the last photo has met its fate. The `PhotoList` passed in decides which messages
 * appear.
 */
import type { PhotoList } from '@/servicedesk/visit/photos/photoWords'
import type { PhotoShelf } from '@/shell/files/shelf/photoShelf'
import { appToast, toast } from '@/ui/toast'

/** Uploads the photos of one pick, one after the other, and tells the technician how it goes. */
export async function addPhotos(
  shelf: PhotoShelf,
  place: string,
  files: File[],
  { progress, complaint, nothingKept, success, unexpected }: PhotoList,
): Promise<void> {
  if (files.length === 0) return
  const photos = files.length > 1 ? 'fotos' : 'foto'
  const id =
    progress &&
    toast.loading(progress === 'each' ? `📸 Procesando ${files.length} ${photos}...` : '📸 Procesando...')
  try {
    let sent = 0
    let kept = 0
    for (const [index, key] of shelf.add(place, files).entries()) {
      if (progress === 'each') toast.loading(`📸 Subiendo foto ${index + 1}/${files.length}...`, { id })
      const fate = await shelf.send(key)
      if (fate.kind === 'uploaded') sent++
      // Whatever is not skipped counts as kept: one photo uploaded, one failed and one skipped
      // give `sent` 1 and `kept` 2.
      if (fate.kind !== 'skipped') kept++
      if (fate.kind === 'uploaded' || fate.kind === 'gone') continue
      if (fate.kind === 'failed' && fate.isExpected) continue
      // Relies on `shelf.add` giving one key per file, in the order of `files`.
      const text = complaint(fate, files[index]!.name)
      if (text) appToast.error(text)
    }
    if (sent > 0 && success) appToast.success(success(sent))
    if (kept === 0 && nothingKept) appToast.error(nothingKept)
  } catch {
    appToast.error(unexpected)
  } finally {
    if (id !== undefined) toast.dismiss(id)
  }
}
