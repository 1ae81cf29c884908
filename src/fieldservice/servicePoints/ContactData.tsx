/*
 * Renders the contacts of a site for reading, with their data as links that dial, open a chat or
 * start a mail. `ContactList` walks the contacts and, for each datum, puts an icon beside its
 * value, both chosen by the same `tipo` string. Nothing is edited here: a caller that wants
 * buttons passes `actions`, which is called with the contact of that row.
 */
import { Mail, Phone } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ContactDatum, SiteContact } from '@/fieldservice/model/sites'
import { chatLink, dialLink } from '@/lib/phones'
import { Badge } from '@/ui/Badge'

export function ContactTypeIcon({ tipo }: Pick<ContactDatum, 'tipo'>) {
  // Shared by the two drawn icons; the emoji below doesn't use it.
  const look = 'size-4 shrink-0 text-muted-foreground'
  if (tipo === 'telefono') return <Phone className={look} aria-label="Teléfono" />
  if (tipo === 'email') return <Mail className={look} aria-label="Correo" />
  // The fallback for whatever is neither phone nor mail: 'whatsapp' gets the mobile, 'otro' or an
  // unknown kind the clipboard.
  return <span aria-hidden>{tipo === 'whatsapp' ? '📱' : '📋'}</span>
}

/** Whoever reads it on a phone calls or writes with one press. */
function Datum({ tipo, valor }: ContactDatum) {
  const look = 'wrap-anywhere text-primary-ink hover:underline max-phone:py-2'
  // The link gets its address from `dialLink`, but the text shown stays as it was typed.
  if (tipo === 'telefono')
    return (
      <a href={dialLink(valor)} className={look}>
        {valor}
      </a>
    )
  // A chat opens in a new tab so that this page stays; `noopener` keeps that tab from reaching
  // back through `window.opener`.
  if (tipo === 'whatsapp')
    return (
      <a href={chatLink(valor)} target="_blank" rel="noopener noreferrer" className={look}>
        {valor}
      </a>
    )
  if (tipo === 'email')
    return (
      <a href={`mailto:${valor}`} className={look}>
        {valor}
      </a>
    )
  // A kind without a known way to open it is plain text, so a new `tipo` still shows its value.
  return <span className="wrap-anywhere">{valor}</span>
}

type ContactListProps = {
  contacts: readonly SiteContact[]
  /** Buttons at the end of each. */
  actions?: (contact: SiteContact) => ReactNode
}

/** The people of a site, with all ways to reach them. */
export function ContactList({ contacts, actions }: ContactListProps) {
  // Returns before the list, so `actions` isn't called when there is nobody.
  if (contacts.length === 0) return <p className="text-muted-foreground">Sin contactos</p>
  // The badge for inactive asks for exactly `false`: a contact that comes without `activo` isn't
  // marked. Data without an id take their position as key.
  return (
    <ul className="divide-y divide-border">
      {contacts.map(contact => (
        <li key={contact.id} className="flex items-start gap-2 py-3">
          <div className="min-w-0 flex-1">
            <p className="flex flex-wrap items-center gap-2">
              <b>{contact.nombre_completo}</b>
              {contact.es_principal && <Badge tone="primary">Principal</Badge>}
              {contact.activo === false && <Badge>Inactivo</Badge>}
            </p>
            {contact.cargo && <p className="text-muted-foreground text-sm">{contact.cargo}</p>}
            <ul className="mt-1 flex flex-col gap-1">
              {contact.datos.map((datum, index) => (
                <li key={datum.id ?? index} className="flex items-center gap-2">
                  <ContactTypeIcon tipo={datum.tipo} />
                  <Datum {...datum} />
                  {datum.etiqueta && (
                    <span className="text-muted-foreground text-xs">({datum.etiqueta})</span>
                  )}
                </li>
              ))}
            </ul>
          </div>
          {actions?.(contact)}
        </li>
      ))}
    </ul>
  )
}
