const FILTERS = ['search', 'crm_empresa_id', 'es_principal', 'etapa']

/** Where the spreadsheet of the list as it is filtered comes from. */
export function exportAddress(filterOf: (filter: string) => string): string {
  const set = FILTERS.map(name => [name, filterOf(name)] as const).filter(
    ([, value]) => value && value !== 'all',
  )
  const query = new URLSearchParams(set.map(pair => [...pair])).toString()
  return route('crm.contactos.export.excel') + (query && `?${query}`)
}
