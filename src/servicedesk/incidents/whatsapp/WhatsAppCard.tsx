/*
 * Shows the message history of one incident and opens the dialog that writes another message.
 * After a send, only the `incidente` prop is reloaded; its `updated_at` goes to the history card
 * as `changedAt`, and a new value there makes the card ask for its entries again. Without
 * `canEdit` the button is missing and nothing opens the dialog.
 */
import { router } from '@inertiajs/react'
import { useState } from 'react'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import { WhatsAppEnvioModal } from '@/servicedesk/incidents/whatsapp/WhatsAppEnvioModal'
import { WhatsAppHistorialCard } from '@/servicedesk/incidents/whatsapp/WhatsAppHistorialCard'
import type { IncidentRecord } from '@/servicedesk/model/incident'

/** The messages about an incident, and the way to write another. Its answer brings the incident up to date. */
export function WhatsAppCard({ incidente, canEdit }: { incidente: IncidentRecord; canEdit: boolean }) {
  const [isWriting, setWriting] = useState(false)
  return (
    <>
      <WhatsAppHistorialCard
        incidenteId={incidente.id}
        changedAt={incidente.updated_at}
        action={canEdit && <CardAction onClick={() => setWriting(true)}>Enviar WhatsApp</CardAction>}
      />
      <WhatsAppEnvioModal
        isOpen={isWriting}
        onClose={() => setWriting(false)}
        tipo="incidente"
        incidenteId={incidente.id}
        onSuccess={() => router.reload({ only: ['incidente'], preserveErrors: true })}
      />
    </>
  )
}
