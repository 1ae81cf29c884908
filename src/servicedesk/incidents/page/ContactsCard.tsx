/*
 * Lists the contacts of an incident's merchant, with ways to write to them, call them, judge them
 * or remove them. Contacts come from the `incidente` prop, while the message figures come from
 * `useContactStats` and are matched by contact id. Each row sends its own writes, and adding goes
 * through a separate dialog. No write changes the list here: a row changes when the parent passes
 * a newer record.
 */
import { EllipsisVertical, MessageCircle, Phone } from 'lucide-react'
import { useState } from 'react'
import { chatNumber } from '@/lib/phones'
import { AgregarContactoShowModal } from '@/servicedesk/incidents/page/AgregarContactoShowModal'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import { useContactStats } from '@/servicedesk/incidents/page/useContactStats'
import { joined } from '@/servicedesk/model/address'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { contactValidations, type MerchantContactRecord } from '@/servicedesk/model/merchant'
import type { ContactoWhatsAppStats } from '@/servicedesk/model/templateSends'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Menu, MenuItem } from '@/ui/Menu'

/** Whom to reach at the merchant's. */
export function ContactsCard({ incidente, canEdit }: { incidente: IncidentRecord; canEdit: boolean }) {
  const [isAdding, setAdding] = useState(false)
  // A missing merchant and a merchant without contacts look the same: an empty list and its
  // sentence.
  const contacts = incidente.comercio?.contactos ?? []
  const stats = useContactStats(incidente)
  return (
    <Card
      title="Contactos"
      action={canEdit && <CardAction onClick={() => setAdding(true)}>Agregar contacto</CardAction>}
      empty={contacts.length === 0 && 'El comercio no tiene contactos'}
    >
      <ul className="-my-2 divide-y divide-border empty:hidden">
        {contacts.map(contact => (
          <Contact
            key={contact.id}
            incidenteId={incidente.id}
            contact={contact}
            stats={stats[contact.id]}
            canEdit={canEdit}
          />
        ))}
      </ul>
      <AgregarContactoShowModal
        isOpen={isAdding}
        onClose={() => setAdding(false)}
        incidenteId={incidente.id}
      />
    </Card>
  )
}

type ContactProps = {
  incidenteId: number
  contact: MerchantContactRecord
  /**
   * Undefined for a contact that has no figures; its row then leaves out the line about templates,
   * as it does for a total of 0.
   */
  stats?: ContactoWhatsAppStats
  canEdit: boolean
}

function Contact({ incidenteId, contact, stats, canEdit }: ContactProps) {
  const { id, contacto, cargo, telefono, whatsapp, email, validacion } = contact
  // Null is looked up as an empty string. A value that the list doesn't know gives undefined, and
  // the badge then falls back to the raw value.
  const known = contactValidations.find(({ value }) => value === (validacion ?? ''))
  // Goes in as the fourth argument of `write`, after an empty body, so the page doesn't jump to
  // the top when a row far down is changed.
  const options = { preserveScroll: true }
  const remove = async () => {
    const isMeant = await ask({
      title: '¿Eliminar contacto?',
      description: 'Esta acción no se puede deshacer.',
      variant: 'destructive',
    })
    const url = route('qpl.incidentes.contactos.destroy', [incidenteId, id])
    // Declining the question ends here, with nothing sent.
    if (isMeant) await write('DELETE', url, {}, options)
  }
  // The verdict is the last part of the route's name, so the two words must match the routes. Both
  // routes take the incident's id before the contact's.
  const judge = (verdict: 'validar' | 'invalidar') =>
    void write('POST', route(`qpl.incidentes.contactos.${verdict}`, [incidenteId, id]), {}, options)

  // The badge is green for `validado`, red for `no_sirve` and neutral for other values; without a
  // value there is none. The menu leaves out the verdict that already stands, so an unjudged
  // contact gets both. The call link keeps digits and plus signs only: "+56 9 1234 5678" becomes
  // "tel:+56912345678". WhatsApp and telephone are separate fields, so a contact may have either
  // button, both or neither.
  return (
    <li className="flex items-center gap-2 py-2">
      <div className="mr-auto min-w-0">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
          <span className="wrap-anywhere font-medium">{contacto}</span>
          {validacion && (
            <Badge
              tone={validacion === 'validado' ? 'success' : validacion === 'no_sirve' ? 'error' : 'neutral'}
            >
              {known?.label ?? validacion}
            </Badge>
          )}
        </p>
        <p className="wrap-anywhere text-muted-foreground">{joined([telefono, cargo, email], ' · ')}</p>
        {stats && stats.total > 0 && (
          <p className="text-muted-foreground text-xs">
            {stats.templates_enviados}{' '}
            {stats.templates_enviados === 1 ? 'template enviado' : 'templates enviados'}
            {stats.fallidos > 0 && `, ${stats.fallidos} sin éxito`}
          </p>
        )}
      </div>
      {whatsapp && (
        <a
          href={`https://wa.me/${chatNumber(whatsapp)}`}
          target="_blank"
          rel="noopener noreferrer"
          aria-label={`WhatsApp a ${contacto}`}
          className={buttonClass({ variant: 'outline', size: 'icon', className: 'shrink-0' })}
        >
          <MessageCircle aria-hidden />
        </a>
      )}
      {telefono && (
        <a
          href={`tel:${telefono.replace(/[^\d+]/g, '')}`}
          aria-label={`Llamar a ${contacto}`}
          className={buttonClass({ variant: 'outline', size: 'icon', className: 'shrink-0' })}
        >
          <Phone aria-hidden />
        </a>
      )}
      {canEdit && (
        <Menu
          trigger={
            <Button variant="ghost" size="icon" className="shrink-0" aria-label={`Acciones de ${contacto}`}>
              <EllipsisVertical />
            </Button>
          }
        >
          {validacion !== 'validado' && (
            <MenuItem onClick={() => judge('validar')}>Validar contacto</MenuItem>
          )}
          {validacion !== 'no_sirve' && (
            <MenuItem onClick={() => judge('invalidar')}>Marcar como no válido</MenuItem>
          )}
          <MenuItem destructive onClick={() => void remove()}>
            Eliminar contacto
          </MenuItem>
        </Menu>
      )}
    </li>
  )
}
