import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { mayRead } from '../ownWork'
import { fieldTickets } from '../records'

/** Whoever has tickets on the screen sees them as they now are, whatever changed them. */
fieldTickets.whenSaved(({ action, record }) => {
  broadcast(
    `empresa.${currentTenant()}`,
    '.FieldServiceTicketEvent',
    { id: record.id, accion: action },
    { only: user => mayRead(user, record) },
  )
})
