/*
 * Shows a table of tickets that starts with the few sent along with the page and, on request,
 * fetches the full list from `address`. The fetched list then takes the place of the first one and
 * its length appears in the title. A failed fetch shows a toast and leaves the earlier rows in
 * place.
 */
import { Eye } from 'lucide-react'
import { useState } from 'react'
import { formatDay } from '@/lib/format'
import { call } from '@/lib/http'
import { type AlertTicket, alertState } from '@/servicedesk/model/alerts'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { appToast } from '@/ui/toast'

const COLUMNS: Column<AlertTicket>[] = [
  { key: 'numero', header: 'Ticket', cell: ({ numero }) => <b>{numero}</b> },
  {
    key: 'comercio',
    header: 'Comercio',
    width: '34%',
    cell: ({ comercio, tecnico }) => <TwoLines first={comercio} second={tecnico} />,
  },
  { key: 'estado', header: 'Estado', cell: ({ estado }) => alertState(estado) },
  {
    key: 'fecha',
    header: 'Agendado',
    // Only text that starts like an ISO date is formatted: '2025-03-07' goes to `formatDay`, other
    // wording is shown as it came, and null or empty text becomes '-'.
    cell: ({ fecha }) => (/^\d{4}-/.test(fecha ?? '') ? formatDay(fecha) : fecha || '-'),
  },
  { key: 'motivo', header: 'Motivo', phone: 'corner', cell: ({ motivo }) => motivo },
]

type TicketPreviewProps = {
  title: string
  address: string
  failed: string
  /** The first ones, until somebody asks for all. */
  first: AlertTicket[]
}

/** What a mail would list right now. */
export function TicketPreview({ title, address, failed, first }: TicketPreviewProps) {
  // Undefined means nobody has asked for the full list yet, which differs from an empty list that
  // was fetched. The title, the button text and the choice of rows all rest on this.
  const [tickets, setTickets] = useState<AlertTicket[]>()
  const [loading, setLoading] = useState(false)
  // Used for the first fetch and for each refresh. The error is caught inside, so the last line
  // runs either way and the table returns in place of the placeholders.
  const load = async () => {
    setLoading(true)
    try {
      setTickets((await call<{ tickets: AlertTicket[] }>('GET', address)).tickets)
    } catch {
      appToast.error(failed)
    }
    setLoading(false)
  }
  // `??` and not `||` by length: a fetched empty list must show as empty and not fall back to the
  // first tickets. With 5 first ones and 12 fetched, the title gains '(12)' and 12 rows show.
  const rows = tickets ?? first
  return (
    <Card
      title={tickets ? `${title} (${tickets.length})` : title}
      action={
        <Button variant="outline" size="small" disabled={loading} onClick={() => void load()}>
          <Eye /> {tickets ? 'Actualizar' : 'Ver todos'}
        </Button>
      }
    >
      {loading ? (
        <PlaceholderRows />
      ) : (
        <DataTable
          label={title}
          rows={rows}
          rowKey={({ id }) => id}
          columns={COLUMNS}
          empty={<p className="py-6 text-center text-muted-foreground">No hay tickets para informar</p>}
        />
      )}
    </Card>
  )
}
