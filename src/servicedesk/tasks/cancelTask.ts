/*
 * Asks for confirmation and then posts the cancellation with a fixed reason; backing out of the
 * question sends nothing.
 */
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

/** Calls a task off whose technician hasn't set out yet. */
export async function cancelTask(id: number): Promise<void> {
  const isSure = await ask({
    title: '¿Está seguro de cancelar esta tarea?',
    confirmText: 'Cancelar tarea',
    cancelText: 'Volver',
    variant: 'destructive',
  })
  if (!isSure) return
  const options = { preserveScroll: true, queuedAs: { title: `Cancelación de la tarea ${id}` } }
  // The title in `options` names the task, so that a queued cancellation can be recognised.
  await write(
    'POST',
    route('qpl.terreno.tickets.cancelar', id),
    { motivo: 'Cancelado por supervisor' },
    options,
  )
}
