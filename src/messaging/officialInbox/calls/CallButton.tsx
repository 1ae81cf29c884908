/*
 * Offers a WhatsApp call to the conversation's contact through the shared call of useWhatsAppCall.
 * It is disabled while a call is on screen, ended ones included until they are put away, because
 * iniciarLlamada does nothing unless the call is idle.
 */
import { Phone } from 'lucide-react'
import { routeIfKnown } from '@/lib/routes'
import { contactName, type InboxConversation } from '@/messaging/model/officialInbox'
import { useWhatsAppCall } from '@/messaging/officialInbox/calls/useWhatsAppCall'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { Button } from '@/ui/Button'

export function CallButton({ conversation }: { conversation: InboxConversation }) {
  const { iniciarLlamada, llamadaEnCurso } = useWhatsAppCall()
  // Only a leading plus is cut from telefono before dialling; other characters go out as they are.
  const { id, telefono, profile_picture } = conversation
  if (!telefono || !routeIfKnown('whatsapp.llamadas.iniciar')) return null
  return (
    <Button
      variant="ghost"
      size="icon"
      className="max-phone:-mx-1.5"
      disabled={llamadaEnCurso}
      aria-label="Llamar por WhatsApp"
      title="Llamar por WhatsApp"
      onClick={() =>
        void iniciarLlamada(telefono.replace(/^\+/, ''), id, {
          nombre: contactName(conversation),
          avatar: mediaSource(profile_picture),
        })
      }
    >
      <Phone />
    </Button>
  )
}
