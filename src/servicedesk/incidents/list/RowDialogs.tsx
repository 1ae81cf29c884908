/*
 * Holds the three dialogs of a row's menu, each driven by its own row state. `shown` decides
 * whether a dialog is mounted and `isOpen` whether it is open, so a dialog can be closed while its
 * row is still there to be drawn. Before a row is shown, nothing is mounted.
 */
import { CambiarEstadoModal } from '@/servicedesk/incidents/assignment/CambiarEstadoModal'
import { RegistrarTicketModal } from '@/servicedesk/incidents/list/RegistrarTicketModal'
import type { useShownRow } from '@/servicedesk/incidents/list/useShownRow'
import { EnviarWhatsAppOficialModal } from '@/servicedesk/incidents/sending/EnviarWhatsAppOficialModal'

type ShownRow = ReturnType<typeof useShownRow>

/** What a row's menu opens. */
export function RowDialogs({ numbers, message, result }: Record<'numbers' | 'message' | 'result', ShownRow>) {
  return (
    <>
      {numbers.shown && (
        <RegistrarTicketModal isOpen={numbers.isOpen} onClose={numbers.close} incidente={numbers.shown} />
      )}
      {message.shown && (
        <EnviarWhatsAppOficialModal
          isOpen={message.isOpen}
          onClose={message.close}
          incidente={message.shown}
        />
      )}
      {result.shown && (
        <CambiarEstadoModal isOpen={result.isOpen} onClose={result.close} incidente={result.shown} />
      )}
    </>
  )
}
