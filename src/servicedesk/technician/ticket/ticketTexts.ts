/*
 * Derives from a ticket record the address and number to show, and turns an address into map
 * links. Values held by the linked incident win over the ticket's own.
 */
import { joined } from '@/servicedesk/model/address'
import type { ProviderTicketRecord } from '@/servicedesk/model/providerTicket'

/** As the incident has it confirmed, or else the ticket's own; nothing when nobody knows. */
export function ticketAddress({ incidente_velora, direccion, comuna }: ProviderTicketRecord): string {
  const { direccion_validada, numero_validado, local_validado, comuna_validada, region_validada } =
    incidente_velora ?? {}
  // A number 120 reads "Nº 120". A unit "5" becomes "Local 5", while "local 5" stays as written,
  // so the word isn't doubled.
  const confirmed = joined([
    direccion_validada,
    numero_validado && `Nº ${numero_validado}`,
    local_validado && (/^local\b/i.test(local_validado) ? local_validado : `Local ${local_validado}`),
    comuna_validada,
    region_validada,
  ])
  return confirmed || joined([direccion, comuna?.nombre, comuna?.region?.nombre])
}

/** The number that the acquirer knows it by. */
export const ticketNumber = ({ incidente_velora, numero_ticket }: ProviderTicketRecord) =>
  incidente_velora?.ticket_qpl_interno || numero_ticket

/**
 * Encoding keeps signs such as & and # in an address from cutting the query short.
 */
const place = (address: string) => encodeURIComponent(`${address}, Chile`)

export const mapOf = (address: string) => `https://www.google.com/maps?q=${place(address)}&z=16&output=embed`

export const wayTo = (address: string) =>
  `https://www.google.com/maps/dir/?api=1&destination=${place(address)}`
