const IN_ORDER = ['search', 'estado', 'diario_id', 'fecha_desde', 'fecha_hasta']

/** Where the browser finds the entries that match the filters, as a file. */
export function exportAddress(
  address: string,
  chosen: (filter: string) => string | null | undefined,
): string {
  const set = IN_ORDER.flatMap(name => {
    const value = chosen(name)
    return value ? [[name, value]] : []
  })
  return set.length > 0 ? `${address}?${new URLSearchParams(set)}` : address
}
