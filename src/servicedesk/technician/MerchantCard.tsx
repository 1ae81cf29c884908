import { CalendarClock, MapPin, MessageCircle, Phone, User } from 'lucide-react'
import type { ReactNode } from 'react'
import { chatNumber } from '@/lib/phones'
import { joined, nameOf } from '@/servicedesk/model/address'
import { type IncidentRecord, WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { getPrioridadBadge } from '@/servicedesk/model/incidenteFormatters'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { type MerchantPerson, merchantPeople } from '@/servicedesk/model/merchantPeople'
import { formatVentanaVisita, textoProximaVisita } from '@/servicedesk/technician/visitTexts'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'

type MerchantCardProps = { incidente: IncidentRecord; contacts: MerchantContactRecord[] }

/** Where to go, when, and whom to ask for. */
export function MerchantCard({ incidente, contacts }: MerchantCardProps) {
  const { direccion_validada, numero_validado, local_validado, dir_concat, comuna_validada } = incidente
  const street = direccion_validada
    ? joined([direccion_validada, numero_validado, local_validado], ' ')
    : dir_concat
  const area = joined([
    comuna_validada || nameOf(incidente.comuna) || incidente.ciudad,
    incidente.region_validada || nameOf(incidente.region),
  ])
  const priority = getPrioridadBadge(incidente.prioridad)
  const windows = WINDOW_NUMBERS.flatMap(number => {
    const day = incidente[`fecha_agendamiento_${number}`]
    const text = formatVentanaVisita(day, incidente[`hora_inicio_${number}`], incidente[`hora_fin_${number}`])
    return text ? [{ number, text }] : []
  })
  const next = textoProximaVisita(incidente)

  return (
    <Card
      title="Comercio"
      action={<Badge look={priority.class}>Prioridad {priority.label.toLowerCase()}</Badge>}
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
    </Card>
  )
}

function Person({ contacto, telefono, whatsapp, cargo }: MerchantPerson) {
  return (
    <Line icon={<User />}>
      <div className="flex items-center gap-2">
        <div className="mr-auto min-w-0">
          <p className="truncate font-medium">{contacto}</p>
          <p className="truncate text-muted-foreground">{joined([telefono, cargo], ' · ')}</p>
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

function Line({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  return (
    <li className="flex gap-3">
      <span className="mt-0.5 text-muted-foreground [&>svg]:size-4" aria-hidden>
        {icon}
      </span>
      <div className="min-w-0 flex-1">{children}</div>
    </li>
  )
}
