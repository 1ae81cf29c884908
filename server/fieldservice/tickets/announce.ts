import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { fieldTickets } from '../records'

/** Whoever has tickets on the screen sees them as they now are, whatever changed them. */
fieldTickets.whenSaved(({ action, record: { id } }) => {
  broadcast(`empresa.${currentTenant()}`, '.FieldServiceTicketEvent', { id, accion: action })
})
