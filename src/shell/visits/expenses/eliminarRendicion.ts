import { writeJson } from '@/shell/forms/write'

/** Asks, deletes, and says how it went. True when the report is gone. */
export async function eliminarRendicion(
  id: number,
  question = '¿Está seguro de eliminar esta rendición? Esta acción no se puede deshacer.',
): Promise<boolean> {
  if (!confirm(question)) return false
  const outcome = await writeJson('DELETE', `/qpl/rendiciones/${id}`, undefined, {
    success: 'Rendición eliminada correctamente',
    failed: navigator.onLine
      ? 'Error al eliminar la rendición'
      : 'Error de conexión al eliminar la rendición',
  })
  return outcome.kind === 'recorded'
}
