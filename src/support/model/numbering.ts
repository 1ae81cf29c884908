/** How a company numbers its tickets, and who its mails come from. */
export type TicketNumberingSettings = {
  ticket_prefijo: string
  ticket_separador: string
  ticket_incluir_anio: boolean
  /** Digits of the sequence number; 0 fills nothing up. */
  ticket_padding: number
  ticket_numero_inicio: number
  /** Empty for the account that the company connected. */
  email_remitente: string
  nombre_remitente: string
}

export const USUAL_NUMBERING: TicketNumberingSettings = {
  ticket_prefijo: 'ST',
  ticket_separador: '',
  ticket_incluir_anio: false,
  ticket_padding: 7,
  ticket_numero_inicio: 1,
  email_remitente: '',
  nombre_remitente: '',
}

/** "ST0000001", "QPL-2026-001" */
export function ticketNumber(settings: TicketNumberingSettings, sequence: number, year: number): string {
  const { ticket_prefijo, ticket_separador, ticket_incluir_anio, ticket_padding } = settings
  const prefix = (ticket_prefijo || 'ST').toUpperCase().replace(/[^A-Z0-9]/g, '')
  const parts = [
    prefix,
    ...(ticket_incluir_anio ? [year] : []),
    String(sequence).padStart(ticket_padding, '0'),
  ]
  return parts.join(ticket_separador)
}
