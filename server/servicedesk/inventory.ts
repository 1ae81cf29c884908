import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { collection } from '../core/records'

/** Each terminal's way back to the acquirer. What stands at a merchant is kept by `terminalSerials`. */
export const inventorySerials = collection<Omit<TerminalSerialRecord, 'incidente' | 'comercio'>>(
  'qpl_inventario_series',
  { defaults: { estado: 'pendiente' } },
)
