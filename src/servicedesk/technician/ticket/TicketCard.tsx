/*
 * Sums up a provider's ticket for the technician before and during the visit: number and state,
 * address, agreed time, serials to collect and people to ask for. Most values come ready from the
 * ticket model's helpers, and this card adds the fallbacks for what is empty. The contacts given
 * by the page are merged with those of the ticket's incident by merchantPeople.
 */
import { CalendarClock, MapPin, ScanBarcode, Ticket } from 'lucide-react'
import { priorityTone } from '@/lib/priorities'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { merchantPeople } from '@/servicedesk/model/merchantPeople'
import {
  agreedSlot,
  type ProviderTicketRecord,
  providerTicketStates,
  shownState,
  slotDay,
} from '@/servicedesk/model/providerTicket'
import { Line, Person } from '@/servicedesk/technician/MerchantCard'
import { ticketAddress, ticketNumber } from '@/servicedesk/technician/ticket/ticketTexts'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { StatusBadge } from '@/ui/StatusBadge'

/** Some servers send the whole record of a terminal. */
export type ExpectedSerial = string | { serie: string }

type TicketCardProps = {
  ticket: ProviderTicketRecord
  contacts: MerchantContactRecord[]
  serials: ExpectedSerial[]
}

/** Where to go, when, whom to ask for, and what to bring back. */
export function TicketCard({ ticket, contacts, serials }: TicketCardProps) {
  // The slot may be absent. Then hours is falsy and its line is left out, while slotDay still
  // receives the slot and words the day itself.
  const slot = agreedSlot(ticket)
  const hours = slot && `${slot.hora_inicio} - ${slot.hora_fin}`.trim()
  // The fallback is applied once, so the badge's colour and its text agree. An empty string counts
  // as no priority too.
  const prioridad = ticket.prioridad || 'media'
  // Brings both forms of a serial down to plain text: 'A1' and { serie: 'B2' } end up as "A1, B2".
  // The line is dropped if the list is empty.
  const expected = serials.map(entry => (typeof entry === 'string' ? entry : entry.serie))
  // A ticket for which shownState yields nothing carries the 'pendiente' badge, so the badge has a
  // value in any case.
  return (
    <Card title="Retiro" action={<Badge tone={priorityTone(prioridad)}>Prioridad {prioridad}</Badge>}>
      <ul className="flex flex-col gap-3">
        <Line icon={<Ticket />}>
          <p className="flex items-center justify-between gap-2 font-medium tabular-nums">
            {ticketNumber(ticket)}
            <StatusBadge of={providerTicketStates} value={shownState(ticket) || 'pendiente'} />
          </p>
        </Line>
        <Line icon={<MapPin />}>
          <p className="font-medium">{ticketAddress(ticket) || 'Sin dirección'}</p>
        </Line>
        <Line icon={<CalendarClock />}>
          <p className="font-medium tabular-nums">{slotDay(slot)}</p>
          {hours && <p className="text-muted-foreground tabular-nums">{hours}</p>}
        </Line>
        {expected.length > 0 && (
          <Line icon={<ScanBarcode />}>
            <p className="text-muted-foreground">Series a retirar</p>
            <p className="wrap-anywhere font-medium font-mono">{expected.join(', ')}</p>
          </Line>
        )}
        {merchantPeople(ticket.incidente_velora ?? {}, contacts).map(person => (
          <Person key={`${person.contacto}${person.telefono}`} {...person} />
        ))}
      </ul>
    </Card>
  )
}
