/*
 * Opens the shared ticket form empty, for a new ticket. The page's props are the choices for the
 * fields and pass through untouched; this screen adds the texts, the address to post to and the
 * way back to the list.
 */
import type { TicketChoices } from '@/fieldservice/tickets/TicketFields'
import { TicketFormPage } from '@/fieldservice/tickets/TicketFormPage'
import { useTenantId } from '@/lib/useTenantId'
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * A vocabulary of one state, because the badge here is fixed and reads no ticket.
 */
const states = defineVocabulary({ abierto: { label: 'Abierto', tone: 'info' } })

export default function CoordinadorTicketCreate(choices: TicketChoices) {
  const empresa = useTenantId()
  return (
    <TicketFormPage
      title="Crear Ticket"
      badge={<StatusBadge of={states} value="abierto" />}
      choices={choices}
      method="POST"
      address={route('fieldservice.coordinador.tickets.store', { empresa })}
      backHref={route('fieldservice.coordinador.tickets', { empresa })}
      submitText="Crear Ticket"
    />
  )
}
