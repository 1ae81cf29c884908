/*
 * Sends a task's photo uploads and deletions and tells which of them are under way. A deletion is
 * marked first by local state while it is being sent, and by the offline queue for as long as it
 * waits there. `removerOf` joins the two for a single photo.
 */
import { useState } from 'react'
import { chooseImages } from '@/lib/device/chooseImages'
import { useQueuedRequestsTo } from '@/offline/queue/useQueuedRequests'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

/** Where a photo stands: with a serial of the register or the pick-up, or among the pick-up's others. */
type Origin = { origen: 'series' | 'retiro'; serie_index: number | null }

/** Adds photos to a task and deletes them. */
export function usePhotoChanges(task: number) {
  const address = route('qpl.terreno.tickets.fotos.destroy', task)
  // All photos of a task are deleted at the same address, so the path in the request's data tells
  // them apart. A refused request no longer counts as waiting.
  const waiting = useQueuedRequestsTo(address).filter(
    ({ method, failure }) => method === 'DELETE' && !failure?.refused,
  )
  const [removing, setRemoving] = useState<string[]>([])
  const [isUploading, setUploading] = useState(false)

  const remove = async (foto_path: string, origin: Origin) => {
    if (!(await ask({ title: '¿Eliminar esta foto?', variant: 'destructive' }))) return
    setRemoving(paths => [...paths, foto_path])
    const options = { preserveScroll: true, queuedAs: { title: `Eliminar una foto de la tarea ${task}` } }
    await write('DELETE', address, { foto_path, ...origin }, options)
    // Only this path is taken out, since other deletions may still be running.
    setRemoving(paths => paths.filter(path => path !== foto_path))
  }

  return {
    isUploading,
    upload: async () => {
      // Just the first chosen image is sent; choosing none ends here, before the busy flag is set.
      const [foto] = await chooseImages()
      if (!foto) return
      setUploading(true)
      await write(
        'POST',
        route('qpl.terreno.tickets.fotos.store', task),
        { foto },
        { preserveScroll: true, queuedAs: { title: `Foto de la tarea ${task}` } },
      )
      setUploading(false)
    },
    /** For a `StoredPhoto`. */
    removerOf: (path: string, origin: Origin) => ({
      remove: () => void remove(path, origin),
      removing:
        removing.includes(path) ||
        waiting.some(({ data }) => (data as { foto_path?: string }).foto_path === path),
    }),
  }
}
