import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'

/** Open calendars follow. */
export const announce = (id: number) =>
  broadcast(`empresa.${currentTenant()}`, '.CitaEvent', { id, accion: 'updated' })
