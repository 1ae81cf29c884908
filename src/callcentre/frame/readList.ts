import { call } from '@/lib/http'

/** Of the call centre's lists: some stand in `rows`, others in `data`, and a missing one is empty. */
export async function readList<Row extends object>(url: string, signal?: AbortSignal): Promise<Row[]> {
  return listIn<Row>(await call('GET', url, { signal }))
}

function listIn<Row extends object>(reply: unknown): Row[] {
  if (typeof reply !== 'object' || reply === null) throw new Error('The answer holds no list.')
  const { rows, data } = reply as { rows?: unknown; data?: unknown }
  const list = rows ?? data ?? []
  if (!Array.isArray(list)) throw new Error('Something else stands in the place of a list.')
  return list.filter(row => typeof row === 'object' && row !== null)
}
