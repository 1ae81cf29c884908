/*
 * Lists the contacts of a service point in a card and offers ways to reach them. ContactCards lays
 * out the list, or a sentence when it is empty, and hands the ticket number on to Contact, which
 * needs it just for the link to the internal chat. Contact shows the details it has and leaves out
 * the rest; the three buttons depend on a phone number, so a contact with an email alone gets
 * none.
 */
import { Link } from '@inertiajs/react'
import { Mail, Phone } from 'lucide-react'
import type { ServicePointContactRecord } from '@/fieldservice/model/tickets'
import { reachOf } from '@/fieldservice/technician/ticketTexts'
import { chatNumber } from '@/lib/phones'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'

type ContactCardsProps = { contacts: ServicePointContactRecord[]; ticketNumber?: string | null }

/** Whom to call at the site. */
export function ContactCards({ contacts, ticketNumber }: ContactCardsProps) {
  return (
    <Card title="Contactos">
      {contacts.length === 0 && <p className="text-muted-foreground">Sin contactos en este lugar</p>}
      <ul className="flex flex-col divide-y divide-border">
        {contacts.map(contact => (
          <li key={contact.id} className="flex flex-col gap-2 py-3 first:pt-0 last:pb-0">
            <Contact contact={contact} ticketNumber={ticketNumber} />
          </li>
        ))}
      </ul>
    </Card>
  )
}

/**
 * Worked out once, as the three ways to reach a contact share one look. They are links and not
 * buttons, so they borrow the class.
 */
const BUTTON = buttonClass({ variant: 'outline', className: 'max-phone:flex-1' })

type ContactProps = { contact: ServicePointContactRecord; ticketNumber?: string | null }

function Contact({ contact, ticketNumber }: ContactProps) {
  const { nombre_completo, cargo, es_principal } = contact
  // Either value may be missing, and its line is then left out.
  const { phone, email } = reachOf(contact)
  // Without a phone chatNumber isn't called, and both links that use chat stand inside the phone
  // block. The tel link keeps the number as reachOf gave it; the two chat links take the form that
  // chatNumber makes. In the internal link the name and ticket number are encoded, so an ampersand
  // in a name can't start a new parameter. An empty name becomes "Contacto" and a missing ticket
  // number an empty value.
  const chat = phone && chatNumber(phone)
  return (
    <>
      <div className="min-w-0">
        <p className="wrap-anywhere flex flex-wrap items-center gap-2 font-medium">
          {nombre_completo}
          {es_principal && (
            <Badge tone="warning" icon={false}>
              ★ Principal
            </Badge>
          )}
        </p>
        {cargo && <p className="text-muted-foreground">{cargo}</p>}
        {phone && (
          <p className="flex items-center gap-1.5 tabular-nums">
            <Phone className="size-4 text-muted-foreground" aria-label="Teléfono" />
            {phone}
          </p>
        )}
        {email && (
          <p className="wrap-anywhere flex items-center gap-1.5">
            <Mail className="size-4 shrink-0 text-muted-foreground" aria-label="Correo" />
            {email}
          </p>
        )}
      </div>
      {phone && (
        <div className="flex flex-wrap gap-2">
          <a href={`tel:${phone}`} className={BUTTON}>
            <Phone aria-hidden />
            Llamar
          </a>
          <a href={`https://wa.me/${chat}`} target="_blank" rel="noopener noreferrer" className={BUTTON}>
            📱 WhatsApp
          </a>
          <Link
            href={`/whatsapp/chat?telefono=${chat}&nombre=${encodeURIComponent(nombre_completo || 'Contacto')}&ticket=${encodeURIComponent(ticketNumber ?? '')}`}
            className={BUTTON}
          >
            💬 WA Interno
          </Link>
        </div>
      )}
    </>
  )
}
