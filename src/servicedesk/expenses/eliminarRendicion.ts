/*
 * Deletes one expense report in three steps: a blocking browser question, a DELETE request, and a
 * toast for the outcome.
 */
import { request, serverMessage } from '@/lib/http'
import { appToast } from '@/ui/toast'

/** Asks, deletes, and says how it went. True when the report is gone. */
export async function eliminarRendicion(id: number): Promise<boolean> {
  if (!confirm('¿Está seguro de eliminar esta rendición? Esta acción no se puede deshacer.')) return false
  const reply = await request<{ success?: boolean }>('DELETE', `/qpl/rendiciones/${id}`, {
    headers: { 'Content-Type': 'application/json' },
  }).catch(() => undefined)
  // A rejected request was turned into undefined above, so the caller gets false instead of an
  // exception.
  if (!reply) {
    appToast.error('Error de conexión al eliminar la rendición')
    return false
  }
  // A good status alone is not enough: a reply whose body lacks `success: true` counts as a
  // failure.
  const isGone = reply.ok && reply.data.success === true
  if (isGone) appToast.success('Rendición eliminada correctamente')
  else appToast.error(serverMessage(reply.data) ?? 'Error al eliminar la rendición')
  return isGone
}
