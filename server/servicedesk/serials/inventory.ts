import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { inventoryStates } from '@/servicedesk/model/inventory'
import { collection } from '../../core/records'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import { idOf, list, oneOf, required, validate } from '../../core/validation'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'

/** Each terminal's way back to the acquirer. What stands at a merchant is kept by `terminalSerials`. */
export const inventorySerials = collection<Omit<TerminalSerialRecord, 'incidente' | 'comercio'>>(
  'qpl_inventario_series',
  { defaults: { estado: 'pendiente' } },
)

export default post('qpl.inventario.cambio-estado-masivo', { permission: MAY.editInventory }, () => {
  const { serie_ids, nuevo_estado } = validate(
    {
      serie_ids: [required, list],
      'serie_ids.*': [idOf(inventorySerials)],
      nuevo_estado: [required, oneOf(...inventoryStates.values)],
    },
    { labels: { nuevo_estado: 'estado' } },
  )
  for (const id of serie_ids) {
    const { id_incidente } = inventorySerials.update(id, { estado: nuevo_estado })
    if (incidents.find(id_incidente)) incidents.update(id_incidente!, {})
  }
  return back()
})
