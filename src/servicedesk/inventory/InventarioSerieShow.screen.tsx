/*
 * Shows one terminal's data, its pick-up photos and the steps it has gone through. Everything
 * comes ready in the `serie` prop; the screen itself asks the server for nothing. `lifecycleStep`
 * turns each step of `historial` into an entry for the timeline, and the last step counts as the
 * current one. The user's permission decides only whether the ticket is a link or plain text.
 */
import { Head, Link } from '@inertiajs/react'
import { PackageSearch } from 'lucide-react'
import { formatDateTime, formatMoney } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { InventoryBadge, inventoryIcon } from '@/servicedesk/inventory/InventoryBadge'
import { warehouseDay } from '@/servicedesk/inventory/inventoryColumns'
import { inventoryStates, type SerialStep, type TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { AppLayout } from '@/shell/AppLayout'
import { Gallery } from '@/shell/files/Gallery'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { History, type HistoryEntry } from '@/ui/History'

type InventarioSerieShowProps = { serie: TerminalSerialRecord & { tecnico?: string | null } }

/**
 * Tells each state as an event for the timeline. It may lack a state: `lifecycleStep` then falls
 * back on the state's ordinary label.
 */
const WHAT: Record<string, string> = {
  pendiente: 'Esperada en el comercio',
  atendida: 'Retirada del comercio por el técnico',
  verificada: 'Verificada',
  retirada: 'Recibida en bodega',
  devuelta: 'Devuelta a Pavrel',
  descartada: 'Descartada',
}

/**
 * The index serves as the entry's id, which holds as long as steps keep their place in the
 * history. The current step is bold and takes the `primary` tone in place of its state's own; the
 * icon always follows the state. Without user, guide and remarks there is no detail block, so no
 * empty one is drawn.
 */
function lifecycleStep(step: SerialStep, index: number, isCurrent: boolean): HistoryEntry {
  const { estado, fecha, usuario, observaciones, numero_guia_despacho: guide } = step
  const title = WHAT[estado] ?? inventoryStates.label(estado)
  return {
    id: index,
    when: fecha,
    what: isCurrent ? <b className="text-primary-ink">{title}</b> : title,
    tone: isCurrent ? 'primary' : inventoryStates.term(estado).tone,
    icon: inventoryIcon(estado),
    detail: (usuario || guide || observaciones) && (
      <>
        {usuario && <p>Por: {usuario}</p>}
        {guide && <p>Guía: {guide}</p>}
        {observaciones && <p>{observaciones}</p>}
      </>
    ),
  }
}

/** Where a terminal was on its way from the merchant back to the acquirer. */
export default function InventarioSerieShow({ serie: entry }: InventarioSerieShowProps) {
  // Without this permission the ticket number still shows, but does not lead to the incident's
  // page.
  const seesIncidents = can(useUser(), 'ver incidentes')
  // A missing history becomes an empty list, and then no step is current. With three steps, index
  // 2 is the current one, so the server's order, oldest first, matters here.
  const { serie, estado, incidente, comercio, historial = [] } = entry
  // Undefined when the terminal has no incident; the fact is then passed without a value.
  const ticket = incidente?.ticket_qpl_interno
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Serie ${serie}`}
          subtitle="Ciclo de vida"
          icon={<PackageSearch />}
          badge={<InventoryBadge estado={estado} />}
          backHref={route('qpl.inventario.index')}
          backLabel="Volver al inventario"
        />
      }
    >
      <Head title={`Serie ${serie}`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Datos de la serie">
            <Facts
              facts={[
                [
                  'Serie',
                  <span key="serie" className="font-mono">
                    {serie}
                  </span>,
                ],
                ['DDLL', entry.ddll],
                ['Modelo', entry.modelo],
                ['Comercio', comercio?.nombre_fantasia || entry.codigo_comercio],
                ['Ubicación', [comercio?.comuna, comercio?.region].filter(Boolean).join(', ')],
                [
                  'Ticket',
                  incidente && seesIncidents ? (
                    <Link
                      key="ticket"
                      href={route('qpl.incidentes.show', incidente.id)}
                      className="text-primary-ink hover:underline"
                    >
                      {ticket}
                    </Link>
                  ) : (
                    ticket
                  ),
                ],
                ['Técnico', entry.tecnico],
                ['Fecha de retiro', warehouseDay(entry.fecha_retiro)],
                ['Fecha de devolución', warehouseDay(entry.fecha_devolucion)],
                ['Guía de despacho', entry.numero_guia_despacho],
                ['Valorizado', entry.valorizado ? formatMoney(entry.valorizado) : ''],
                ['Observaciones', entry.observaciones],
              ]}
            />
          </Card>
          <Card title="Fotos del retiro">
            <Gallery photos={entry.fotos ?? []} />
          </Card>
        </div>
        <Card title="Ciclo de vida">
          <History
            label="Ciclo de vida"
            entries={historial.map((step, index) =>
              lifecycleStep(step, index, index === historial.length - 1),
            )}
            formatWhen={when => {
              // Steps carry either a bare day or a moment, and the length tells which:
              // `YYYY-MM-DD` has exactly 10 characters and is shown as a day, anything longer with
              // its time. Treating a bare day as a moment would show an hour that nobody recorded.
              const text = String(when)
              return text.length > 10 ? formatDateTime(text) : warehouseDay(text)
            }}
          />
        </Card>
      </div>
    </AppLayout>
  )
}
