/*
 * Gives a list of boards its write actions, all sent through one helper under one busy flag.
 * Deleting asks first, with a question the caller words; the other actions send at once.
 */
import type { WhiteboardRecord } from '@/projects/model/whiteboards'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

/** What can be done with a board of a list. A second press meanwhile does nothing. */
export function useWhiteboardActions(question: (board: WhiteboardRecord) => string) {
  const { busy, run } = useBusy<void>()
  // `data` falls back to an empty object, so only the archive action has to pass a body.
  const act = (title: string, method: 'POST' | 'PUT' | 'DELETE', url: string, data = {}) =>
    run(async () => {
      await write(method, url, data, { preserveScroll: true, queuedAs: { title } })
    })
  return {
    busy,
    duplicate: ({ id, nombre }: WhiteboardRecord) =>
      act(`Duplicar ${nombre}`, 'POST', route('proyectos.pizarron.duplicate', id)),
    archive: ({ id, nombre }: WhiteboardRecord) =>
      act(`Archivar ${nombre}`, 'PUT', route('proyectos.pizarron.update', id), { estado: 'archivado' }),
    // The question comes before `act`, so `busy` is not yet set by this call while the dialog is
    // open, and a refusal ends here without a request.
    remove: async (board: WhiteboardRecord) => {
      const isSure = await ask({
        title: '¿Eliminar pizarrón?',
        description: question(board),
        confirmText: 'Eliminar',
        variant: 'destructive',
      })
      if (isSure)
        await act(`Eliminar ${board.nombre}`, 'DELETE', route('proyectos.pizarron.destroy', board.id))
    },
  }
}
