/*
 * Shows a merchant's address, the agreed visit times and the people to contact, with links to call
 * or write to them. Values checked on site take precedence over those the incident came with. With
 * `canEdit`, three buttons open dialogs that correct the address or add a date or a contact; a
 * single state holds the open one. `Line` gives each row its icon and layout, and `Person` builds
 * on it.
 */
import {
  CalendarClock,
  CalendarPlus,
  MapPin,
  MessageCircle,
  Pencil,
  Phone,
  User,
  UserPlus,
} from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { chatNumber } from '@/lib/phones'
import { priorities } from '@/lib/priorities'
import { joined, nameOf } from '@/servicedesk/model/address'
import { type IncidentRecord, WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { type MerchantPerson, merchantPeople } from '@/servicedesk/model/merchantPeople'
import { AgregarAgendamientoDialog } from '@/servicedesk/technician/merchant/AgregarAgendamientoDialog'
import { AgregarContactoDialog } from '@/servicedesk/technician/merchant/AgregarContactoDialog'
import { EditarDireccionDialog } from '@/servicedesk/technician/merchant/EditarDireccionDialog'
import { formatVentanaVisita, textoProximaVisita } from '@/servicedesk/technician/visitTexts'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'

type MerchantCardProps = {
  incidente: IncidentRecord
  contacts: MerchantContactRecord[]
  /** Whoever is on the visit corrects on the spot what turns out to be wrong. */
  canEdit?: boolean
}

/** Where to go, when, and whom to ask for. */
export function MerchantCard({ incidente, contacts, canEdit = false }: MerchantCardProps) {
  // A single name instead of three flags, so two dialogs can't be open at once.
  const [open, setOpen] = useState<'address' | 'visit' | 'contact' | null>(null)
  // Gives a dialog its `open` and `onClose` props; closing resets the shared state.
  const dialog = (name: typeof open) => ({ open: open === name, onClose: () => setOpen(null) })
  const { direccion_validada, numero_validado, local_validado, dir_concat, comuna_validada } = incidente
  // The validated address is used as a whole or not at all. A validated number without a validated
  // street is ignored, so it can't end up beside the unvalidated text of `dir_concat`.
  const street = direccion_validada
    ? joined([direccion_validada, numero_validado, local_validado], ' ')
    : dir_concat
  // District and region fall back separately, so a validated district may stand beside the
  // incident's own region. The city is used only when no district is known.
  const area = joined([
    comuna_validada || nameOf(incidente.comuna) || incidente.ciudad,
    incidente.region_validada || nameOf(incidente.region),
  ])
  const priority = priorities.term(incidente.prioridad)
  // Each window is spread over three numbered fields, and those that yield no text are dropped.
  // The others keep their field number, so an empty window doesn't renumber the ones after it.
  const windows = WINDOW_NUMBERS.flatMap(number => {
    const day = incidente[`fecha_agendamiento_${number}`]
    const text = formatVentanaVisita(day, incidente[`hora_inicio_${number}`], incidente[`hora_fin_${number}`])
    return text ? [{ number, text }] : []
  })
  // This line stands alone while there is at most one window; the numbered list appears from two
  // on.
  const next = textoProximaVisita(incidente)

  return (
    <Card
      title="Comercio"
      action={<Badge tone={priority.tone}>Prioridad {priority.label.toLowerCase()}</Badge>}
    >
      <ul className="flex flex-col gap-3">
        <Line icon={<MapPin />}>
          <p className="font-medium">{street || area || 'Sin dirección'}</p>
          {street && area && <p className="text-muted-foreground">{area}</p>}
        </Line>
        <Line icon={<CalendarClock />}>
          <p className="font-medium first-letter:uppercase">{next ?? 'Sin coordinar'}</p>
          {windows.length > 1 && (
            <ol className="text-muted-foreground">
              {windows.map(({ number, text }) => (
                <li key={number}>
                  {number}. {text}
                </li>
              ))}
            </ol>
          )}
        </Line>
        {merchantPeople(incidente, contacts).map(person => (
          <Person key={`${person.contacto}${person.telefono}`} {...person} />
        ))}
      </ul>
      {canEdit && (
        <div className="mt-4 grid grid-cols-3 gap-2 phone:flex">
          <EditButton icon={<Pencil />} name="Editar dirección" onClick={() => setOpen('address')}>
            Dirección
          </EditButton>
          <EditButton icon={<CalendarPlus />} name="Agregar fecha" onClick={() => setOpen('visit')}>
            Fecha
          </EditButton>
          <EditButton icon={<UserPlus />} name="Agregar contacto" onClick={() => setOpen('contact')}>
            Contacto
          </EditButton>
          <EditarDireccionDialog {...dialog('address')} incidente={incidente.id} address={incidente} />
          <AgregarAgendamientoDialog {...dialog('visit')} incidente={incidente} />
          <AgregarContactoDialog {...dialog('contact')} incidente={incidente.id} />
        </div>
      )}
    </Card>
  )
}

type EditButtonProps = { icon: ReactNode; name: string; onClick: () => void; children: string }

/**
 * The visible text is a single word to fit three buttons side by side. `name` says in full what
 * the button does, and as `aria-label` it replaces that word for screen readers.
 */
function EditButton({ icon, name, onClick, children }: EditButtonProps) {
  return (
    <Button variant="outline" aria-label={name} title={name} onClick={onClick}>
      {icon}
      {children}
    </Button>
  )
}

/**
 * The email is shown only when there is no phone number. The two links are independent: WhatsApp
 * needs `whatsapp` and the call needs `telefono`, so a person may have both, one or neither.
 * Spaces are taken out of the number for the `tel:` address, turning "2 345 678" into "2345678".
 */
export function Person({ contacto, telefono, whatsapp, email, cargo }: MerchantPerson) {
  return (
    <Line icon={<User />}>
      <div className="flex items-center gap-2">
        <div className="mr-auto min-w-0">
          <p className="truncate font-medium">{contacto}</p>
          <p className="truncate text-muted-foreground">{joined([telefono || email, cargo], ' · ')}</p>
        </div>
        {whatsapp && (
          <a
            href={`https://wa.me/${chatNumber(whatsapp)}`}
            target="_blank"
            rel="noopener noreferrer"
            aria-label={`WhatsApp a ${contacto}`}
            className={buttonClass({ variant: 'outline', size: 'icon' })}
          >
            <MessageCircle aria-hidden />
          </a>
        )}
        {telefono && (
          <a
            href={`tel:${telefono.replace(/\s/g, '')}`}
            aria-label={`Llamar a ${contacto}`}
            className={buttonClass({ variant: 'outline', size: 'icon' })}
          >
            <Phone aria-hidden />
          </a>
        )}
      </div>
    </Line>
  )
}

/**
 * Renders a list item, so it belongs directly inside a list, and so does `Person`. The icon is
 * hidden from screen readers, which means the content must make sense without it.
 */
export function Line({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  // `min-w-0` lets the text column shrink below its content's width; without it, the truncated
  // names in `Person` would stretch the row instead of being cut.
  return (
    <li className="flex gap-3">
      <span className="mt-0.5 text-muted-foreground [&>svg]:size-4" aria-hidden>
        {icon}
      </span>
      <div className="min-w-0 flex-1">{children}</div>
    </li>
  )
}
