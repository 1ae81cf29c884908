const SEVERAL = ['estado', 'tecnico_id', 'subtipo', 'resultado', 'region', 'comuna']
const DAYS = ['fecha_desde', 'fecha_hasta', 'fecha_cierre_desde', 'fecha_cierre_hasta']

/** Where the workbook of the filtered tasks comes from. Several values of a filter repeat its key. */
export function exportAddress(value: (name: string) => string): string {
  const query = new URLSearchParams()
  const add = (key: string, text: string) => text && query.append(key, text)
  add('search', value('search'))
  for (const name of SEVERAL) for (const one of value(name).split(',')) add(`${name}[]`, one)
  for (const name of [...DAYS, 'sla']) add(name, value(name))
  return `${route('qpl.terreno.tickets.exportar-excel')}?${query}`
}
