import { type CollectionOptions, useOfflineCollection } from '@/offline/hooks/useOfflineCollection'
import { useOfflineRecord } from '@/offline/hooks/useOfflineRecord'
import type { RowKey } from '@/offline/store/offlineTable'
import type { Row } from '@/offline/store/values'

// Each of these lists also has `create`, `update` and `remove`. They stand there for screens of other makers; ours write through
// the page router, and the local tables follow the answer.

/** The list hook of one table with the order that its screens start from. */
const listOf =
  (table: string, defaults: CollectionOptions) =>
  <Fields extends object = Row>(serverRows?: Fields[], options?: CollectionOptions) =>
    useOfflineCollection(table, serverRows, { ...defaults, ...options })

const ascending = (sortField: string): CollectionOptions => ({ sortField, sortOrder: 'ASC' })
const descending = (sortField: string): CollectionOptions => ({ sortField, sortOrder: 'DESC' })

export const useFsTicketsOffline = listOf('fs_tickets', ascending('fecha_programada'))
/** Entries of the day carry the id of their place in it, and no other. */
export const useFsJornadaItemsOffline = listOf('fs_jornada_items', {
  ...ascending('orden'),
  primaryKey: 'jornada_id',
})

export const useInvStockOffline = listOf('inv_stock', descending('id'))
export const useInvMovimientosOffline = listOf('inv_movimientos', descending('_created_at_local'))
export const useInvAjustesOffline = listOf('inv_ajustes', descending('id'))
export const useInvAlmacenesOffline = listOf('inv_almacenes', ascending('nombre'))
export const useInvCategoriasOffline = listOf('inv_categorias', ascending('nombre'))

export const useQplComerciosOffline = listOf('qpl_comercios', ascending('nombre_comercio'))
export const useQplIncidentesOffline = listOf('qpl_incidentes', descending('created_at'))
export const useQplSeriesOffline = listOf('qpl_series', ascending('serie'))
export const useQplRendicionesOffline = listOf('qpl_rendiciones', descending('created_at'))
export const useQplTicketsProveedorOffline = listOf('qpl_tickets_proveedor', descending('created_at'))

export const useCrmEmpresasOffline = listOf('crm_empresas', ascending('nombre'))
export const useCrmContactosOffline = listOf('crm_contactos', ascending('nombre'))
export const useCrmDealsOffline = listOf('crm_deals', descending('updated_at'))
export const useCrmTareasOffline = listOf('crm_tareas', ascending('fecha_vencimiento'))
export const useCrmEtapasOffline = listOf('crm_etapas', ascending('orden'))

export const useFsTicketOffline = <Fields extends object = Row>(
  id?: RowKey | null,
  serverRecord?: Fields | null,
) => useOfflineRecord('fs_tickets', id, serverRecord)
