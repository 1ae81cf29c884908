/*
 * Shows the tickets of the day in visiting order and lets the technician drag them, remove one or
 * clear out the closed ones. The items are put in the order that useDayOrder holds and turned into
 * entries, from which the count, the closed tickets and the list are all drawn. A move goes
 * through reorder. Removing and clearing write to the server and leave the list alone, so a ticket
 * disappears when items arrive without it; their buttons are off without a connection.
 */
import { Head } from '@inertiajs/react'
import { ClipboardList, Route } from 'lucide-react'
import { useState } from 'react'
import { DayTicketCard, dayPlace } from '@/fieldservice/technician/DayTicketCard'
import type { FieldServiceJornadaItem } from '@/fieldservice/technician/jornadaItem'
import { useQueuedClosings } from '@/fieldservice/technician/useQueuedClosings'
import { counted } from '@/lib/format'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { useFreshProps } from '@/shell/useFreshProps'
import { OpenRecord } from '@/shell/visits/OpenRecord'
import { arranged, useDayOrder } from '@/shell/visits/useDayOrder'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
// With the screen, not after it: in a basement it would never come.
import { SortableList } from '@/ui/board/SortableList'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { EmptyState } from '@/ui/EmptyState'

/** The technician's tickets of the day, in the order in which they will be visited. */
export default function FieldServiceMiJornada({ items = [] }: { items?: FieldServiceJornadaItem[] }) {
  useFreshProps('items')
  const empresa = useTenantId()
  useTenantEntityRealtime('FieldServiceTicket', empresa)
  const { isOnline } = useOnlineStatus()
  // Asked once for a ticket's card and, while offline, again for the "Cambios pendientes" badge,
  // which appears as soon as one ticket of the day has a queued closing.
  const closingOf = useQueuedClosings()
  // reorder is given the ids of the entries, which are jornada_ids, in their new order. They pass
  // through Number on the way from the sortable list, so a '12' arrives as 12.
  const { order, reorder } = useDayOrder(route('fieldservice.tecnico.mi-jornada.reordenar', { empresa }))
  // An item without data has nothing to draw and is dropped: three items, one of them with null
  // data, give two entries, and the subtitle counts 2. The id is the jornada_id and not the
  // ticket's own, because removing addresses the entry in the day. Sorting comes first, while the
  // items still have their full shape.
  const entries = arranged(items, order).flatMap(({ jornada_id, data }) =>
    data ? [{ id: jornada_id, ticket: data }] : [],
  )
  // Serves the clear button alone, which appears from one closed ticket on and shows how many
  // there are. Their ids are not sent, so the server decides which tickets go.
  const closed = entries.filter(({ ticket }) => ticket.cerrado)
  const clearing = useBusy()
  // The jornada_id whose removal is under way, or null. Comparing it with the id of an entry
  // disables the button on that card and leaves the others usable.
  const [removing, setRemoving] = useState<number | null>(null)

  // The id is set before the request and taken back after it, also when write ends without
  // success, so the button can be pressed again. The scroll position is kept because the
  // technician may be far down the list.
  const remove = async (jornadaId: number) => {
    setRemoving(jornadaId)
    const address = route('fieldservice.tecnico.mi-jornada.quitar', { empresa, jornadaId })
    await write('DELETE', address, {}, { preserveScroll: true, failed: 'No se pudo quitar el ticket' })
    setRemoving(null)
  }
  // Returns what write gives back, so that clearing.run can tell when the request is over and
  // release the button.
  const clear = () =>
    write('POST', route('fieldservice.tecnico.mi-jornada.limpiar', { empresa }), {}, { preserveScroll: true })

  // Used both by the back action in the header and by the button of the empty day.
  const ticketList = route('fieldservice.tecnico.mis-incidentes', { empresa })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mi Jornada"
          subtitle={`${counted(entries.length, 'ticket')} en tu cola de trabajo`}
          icon={<ClipboardList />}
          badge={<ConnectionBadge isOnline={isOnline} online="Online" offline="Offline" />}
          actions={[backAction(ticketList)]}
        />
      }
    >
      <Head title="Mi Jornada - Técnico" />
      {!isOnline && (
        <Alert tone="warning">
          Modo offline. Los cambios se sincronizarán automáticamente cuando vuelvas a estar conectado.{' '}
          {entries.some(({ ticket }) => closingOf(ticket)) && (
            <Badge tone="warning">Cambios pendientes</Badge>
          )}
        </Alert>
      )}
      <div className="flex max-w-3xl flex-wrap items-center gap-2">
        <p className="mr-auto text-muted-foreground max-phone:w-full">
          Arrastra los tickets para ordenar tu ruta de trabajo
        </p>
        {closed.length > 0 && (
          <Button variant="outline" disabled={!isOnline || clearing.busy} onClick={() => clearing.run(clear)}>
            {clearing.busy ? 'Limpiando...' : `Limpiar ${counted(closed.length, 'cerrado')}`}
          </Button>
        )}
        <OpenRecord
          href={route('fieldservice.tecnico.optimizar-rutas', { empresa })}
          disabled={!isOnline || entries.length === 0}
          name="Optimizar Rutas"
          look={{ variant: 'outline' }}
        >
          <Route aria-hidden />
          Optimizar Rutas
        </OpenRecord>
      </div>
      {entries.length === 0 ? (
        <div className="card max-w-3xl">
          <EmptyState
            icon={ClipboardList}
            title="Tu jornada está vacía"
            description="Ve a tus tickets y selecciona los que atenderás. Luego podrás ordenarlos aquí."
            action={
              <OpenRecord
                href={ticketList}
                disabled={!isOnline}
                name="Ir a Mis Tickets"
                look={{ variant: 'outline' }}
              >
                Ir a Mis Tickets
              </OpenRecord>
            }
          />
        </div>
      ) : (
        <SortableList
          label="Mi Jornada"
          className="max-w-3xl"
          numbered
          items={entries}
          nameOf={({ ticket }) => dayPlace(ticket)}
          onMove={(_entry, { order }) => reorder(order.map(Number))}
        >
          {({ id, ticket }) => (
            <DayTicketCard
              ticket={ticket}
              closing={closingOf(ticket)}
              isOnline={isOnline}
              isBeingRemoved={removing === id}
              onRemove={() => void remove(id)}
            />
          )}
        </SortableList>
      )}
    </AppLayout>
  )
}
