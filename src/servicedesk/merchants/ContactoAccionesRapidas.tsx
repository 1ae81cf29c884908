/*
 * Offers a call button and a WhatsApp button for whichever numbers a contact has. Whether a button
 * appears depends on the stored text; whether it acts depends on the number drawn from it.
 */
import { MessageCircle, Phone } from 'lucide-react'
import { chatNumber } from '@/lib/phones'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { Button } from '@/ui/Button'

const LOOK = {
  variant: 'outline',
  size: 'small',
  className: 'border-success/40 text-success-ink max-phone:h-11',
} as const

/** Calls or writes to a contact. */
export function ContactoAccionesRapidas({ contacto }: { contacto: MerchantContactRecord }) {
  const { telefono, whatsapp } = contacto
  // Keeps only the digits: '+56 9 1234 5678' becomes '56912345678', without the plus.
  const phone = telefono?.replace(/\D/g, '')
  const chat = chatNumber(whatsapp ?? '')
  return (
    <div className="flex flex-wrap gap-2">
      {telefono && (
        <Button
          {...LOOK}
          onClick={() => {
            // Text without digits, such as 'no tiene', leaves an empty string, and the click does
            // nothing.
            if (phone) location.href = `tel:${phone}`
          }}
        >
          <Phone aria-hidden />
          Llamar
        </Button>
      )}
      {whatsapp && (
        <Button {...LOOK} onClick={() => chat && window.open(`https://wa.me/${chat}`, '_blank', 'noopener')}>
          <MessageCircle aria-hidden />
          Enviar WhatsApp
        </Button>
      )}
    </div>
  )
}
