import { useQplSeriesOffline } from '@/offline/hooks/collections'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import type { ServerList } from '@/shell/lists/useServerList'

/** What a device keeps of a terminal; its merchant's code and its DDLL aren't among it. */
type KeptSerial = { id: number; numero_serie: string; estado: 'activa' | 'retirada'; updated_at?: string }

const kept = ({ id, serie, modelo, retirada, updated_at }: TerminalSerialRecord) => ({
  id,
  numero_serie: serie,
  modelo,
  estado: retirada ? 'retirada' : 'activa',
  updated_at,
})

/** Without a connection: the terminals that this device knows, as the list's filters want them. */
export function useKnownSerials(shown: TerminalSerialRecord[], list: ServerList) {
  const { isOnline } = useOnlineStatus()
  const words = list.value('search').trim()
  const place = list.value('retirada')
  const { data, isDbReady, hasMore, showMore } = useQplSeriesOffline<KeptSerial>(
    isOnline ? (shown.map(kept) as KeptSerial[]) : undefined,
    {
      sortField: 'numero_serie',
      where: {
        ...(words && { numero_serie: { $like: `%${words}%` } }),
        ...(place && { estado: place === '1' ? 'retirada' : 'activa' }),
      },
    },
  )
  if (isOnline || !isDbReady) return { hasMore: false, showMore }
  const whole = new Map(shown.map(terminal => [terminal.id, terminal]))
  const rows = data.map(
    ({ id, numero_serie, estado }): TerminalSerialRecord =>
      whole.get(id) ?? { id, serie: numero_serie, estado, retirada: estado === 'retirada' },
  )
  return { rows, hasMore, showMore }
}
