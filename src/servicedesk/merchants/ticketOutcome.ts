import { counted } from '@/lib/format'
import type { SharedPageProps } from '@/lib/page'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { appToast } from '@/ui/toast'

/** What the server's reply says of new tickets. */
type TicketNews = {
  /** They were created; what there is to read stands beside it. */
  success?: unknown
  message?: string
  incidentes?: { incidente: string }[]
  /** Merchants that had an open ticket already. */
  omitidos?: number
  comercios_omitidos?: string[]
  fallidos?: number
}

export const ticketNews = (outcome: WriteOutcome): TicketNews | undefined =>
  outcome.kind === 'recorded' ? (outcome.page?.props as SharedPageProps | undefined)?.flash : undefined

const NAMED = 3

/** One message for each thing that became of a selection of merchants. */
export function tellTickets({ message, incidentes = [], omitidos = 0, ...rest }: TicketNews): void {
  const { comercios_omitidos: skipped = [], fallidos = 0 } = rest
  appToast.success(message || 'Tickets creados exitosamente')
  if (incidentes.length > 0) {
    appToast.info(`Tickets creados: ${incidentes.map(({ incidente }) => `#${incidente}`).join(', ')}`)
  }
  if (omitidos > 0) {
    const more = skipped.length > NAMED ? ` y ${skipped.length - NAMED} más` : ''
    const names = skipped.slice(0, NAMED).join(', ') + more
    appToast.warning(
      `${counted(omitidos, 'comercio omitido', 'comercios omitidos')} por tener ticket abierto: ${names}`,
    )
  }
  if (fallidos > 0) appToast.error(`${counted(fallidos, 'ticket falló', 'tickets fallaron')} al crearse`)
}
