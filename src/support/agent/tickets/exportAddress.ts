const KEYS = ['estado', 'prioridad', 'categoria_id', 'agente_id', 'search'] as const

/** The export holds what the list is filtered to. */
export function exportAddress(address: string, filterOf: (filter: string) => string): string {
  const query = new URLSearchParams(
    KEYS.map(key => [key, filterOf(key)] as [string, string]).filter(([, value]) => value !== ''),
  )
  return query.size ? `${address}?${query}` : address
}
