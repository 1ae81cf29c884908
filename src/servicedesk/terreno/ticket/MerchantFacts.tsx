/*
 * Shows a card with the main facts of the incident and, below them, the people to call at the
 * merchant's. The facts are read from the incident, while the people are worked out from the
 * incident together with the separate contact list. A person gets a call link only when there is a
 * phone, and whitespace is taken out of the number for it: '55 12 34' becomes 'tel:551234'. With
 * nobody to show, the empty list hides itself along with its dividing line.
 */
import { Phone } from 'lucide-react'
import { fullName } from '@/lib/people'
import { priorities, priorityTone } from '@/lib/priorities'
import { joined } from '@/servicedesk/model/address'
import { type IncidentRecord, merchantAddress } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { merchantPeople } from '@/servicedesk/model/merchantPeople'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

type MerchantFactsProps = { incidente: IncidentRecord; contacts: MerchantContactRecord[] }

/** Which merchant it is, who goes there, and whom to ask for. */
export function MerchantFacts({ incidente, contacts }: MerchantFactsProps) {
  // Only the fields shown as they are get unpacked; the address and the people are derived from
  // the whole record.
  const { codigo_comercio, prioridad, tecnico_qpl, ticket_qpl_interno } = incidente
  return (
    <Card title="Comercio" className="flex flex-col gap-4">
      <Facts
        facts={[
          ['Código', codigo_comercio],
          ['Dirección', merchantAddress(incidente)],
          ['Técnico', fullName(tecnico_qpl) || 'Sin asignar'],
          ['Ticket QPL', ticket_qpl_interno],
          [
            'Prioridad',
            <Badge key="priority" tone={priorityTone(prioridad)}>
              {priorities.label(prioridad)}
            </Badge>,
          ],
        ]}
      />
      <ul className="flex flex-col gap-2 border-border border-t pt-3 empty:hidden">
        {merchantPeople(incidente, contacts).map(({ contacto, telefono, cargo }) => (
          <li key={`${contacto}${telefono}`} className="flex items-center gap-2">
            <div className="min-w-0 flex-1">
              <p className="truncate font-medium">{contacto}</p>
              <p className="truncate text-muted-foreground">{joined([telefono, cargo], ' · ')}</p>
            </div>
            {telefono && (
              <a
                href={`tel:${telefono.replace(/\s/g, '')}`}
                aria-label={`Llamar a ${contacto}`}
                className={buttonClass({ variant: 'outline', size: 'icon' })}
              >
                <Phone aria-hidden />
              </a>
            )}
          </li>
        ))}
      </ul>
    </Card>
  )
}
