import { call } from '@/lib/http'

/** All incidents that match the filters. Where the server doesn't say which, those of this page have to do. */
export async function findAllIds(
  inForce: Record<string, string>,
  pageIds: number[],
  signal: AbortSignal,
): Promise<number[]> {
  const reply = await call<{ todos_ids?: unknown }>('GET', route('qpl.incidentes.todos-ids'), {
    query: inForce,
    signal,
  }).catch(() => undefined)
  if (!reply && !signal.aborted) {
    alert('Error al obtener todos los incidentes. Se seleccionaron solo los de esta página.')
  }
  return Array.isArray(reply?.todos_ids) ? reply.todos_ids : pageIds
}
