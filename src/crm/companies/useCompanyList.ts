import { type Filters, type ServerList, useServerList } from '@/shell/lists/useServerList'

export const FOLDED_FILTERS = ['industria', 'habilitado', 'tamaño', 'id_pais', 'origen'] as const
const ALL = ['search', 'estado', ...FOLDED_FILTERS]

/** The company list's filters. Without an order of its own it begins with the newest, and clearing leads back there. */
export function useCompanyList(filters: Filters): ServerList {
  const list = useServerList(route('crm.empresas.index'), filters, {
    only: ['empresas', 'filters'],
    wait: 500,
    sortNames: ['sort_by', 'sort_direction'],
    silentOffline: true,
  })
  const isUsual = list.sort.key === undefined
  return {
    ...list,
    clear: () =>
      list.choose(Object.fromEntries([...ALL, 'sort_by', 'sort_direction'].map(name => [name, '']))),
    sort: isUsual ? { ...list.sort, key: 'created_at', direction: 'desc' } : list.sort,
  }
}
