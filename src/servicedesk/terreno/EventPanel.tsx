/*
 * Shows the details of one calendar event beside the calendar, with buttons to close it, open the
 * ticket and, where offered, reassign it. An event has a row and may have a visit: the row fills
 * the heading, states, technician and place, while the visit adds its result, time and position
 * and changes where the link leads. The panel keeps no state; closing and reassigning are left to
 * the callbacks.
 */
import { X } from 'lucide-react'
import { formatDateTime } from '@/lib/format'
import { merchantOf, placeOf, technicianOf, technicianState } from '@/servicedesk/terreno/boardRow'
import { type FieldEvent, labelOf } from '@/servicedesk/terreno/fieldEvents'
import { IncidentState, TechnicianState } from '@/servicedesk/terreno/RowBadges'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'

/**
 * Without onReasignar the button for it isn't drawn, so leaving it out is how a page withholds
 * reassignment. It receives the id of the row, not that of a visit.
 */
type EventPanelProps = { event: FieldEvent; onClose: () => void; onReasignar?: (id: number) => void }

/** What is known of the visit that was chosen on the calendar. */
export function EventPanel({ event, onClose, onReasignar }: EventPanelProps) {
  // The number and the count of visits are used only where there is a visit, as in "Visita 2 de
  // 3".
  const { row, visit, number, visits } = event
  const place = placeOf(row)
  // A result other than "exitoso" is shown as without success. Coordinates appear only if both are
  // numbers, so a 0 is still shown while null is not; four decimals are kept, and -33.44891 reads
  // -33.4489. The ref tolerates null because React passes it when the panel goes away, and
  // "nearest" leaves the page where it is if the panel is already in full view. With a visit the
  // link carries its number along with the ticket; without one the id alone is enough.
  return (
    <aside
      aria-label={labelOf(row)}
      // Below a long day it would open out of sight.
      ref={panel => panel?.scrollIntoView({ block: 'nearest' })}
      className="card flex w-80 shrink-0 flex-col gap-3 p-4 max-lg:w-full"
    >
      <header className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h3 className="truncate font-semibold">{labelOf(row)}</h3>
          <p className="wrap-anywhere line-clamp-3 text-muted-foreground">{merchantOf(row)}</p>
        </div>
        <Button variant="ghost" size="icon" aria-label="Cerrar" className="-mt-1.5 -mr-2" onClick={onClose}>
          <X aria-hidden />
        </Button>
      </header>
      <div className="flex flex-wrap gap-1.5">
        <IncidentState row={row} />
        {technicianState(row) && <TechnicianState row={row} named />}
      </div>
      {visit && (
        <div className="flex flex-col gap-1">
          <p className="flex items-center gap-2 font-medium">
            Visita {number} de {visits}
            <Badge tone={visit.resultado === 'exitoso' ? 'success' : 'error'}>
              {visit.resultado === 'exitoso' ? 'Éxito' : 'Sin éxito'}
            </Badge>
          </p>
          <p className="tabular-nums">{formatDateTime(visit.fecha_cierre)}</p>
          {typeof visit.latitud === 'number' && typeof visit.longitud === 'number' && (
            <p className="text-muted-foreground tabular-nums">
              Lat: {visit.latitud.toFixed(4)}, Lng: {visit.longitud.toFixed(4)}
            </p>
          )}
          {visit.cerrado_por_nombre && <p>Cerrado por: {visit.cerrado_por_nombre}</p>}
        </div>
      )}
      <div className="flex flex-col gap-1">
        <p>Técnico: {technicianOf(row) || 'Sin técnico'}</p>
        {place && <p>{place}</p>}
        {row.codigo_comercio && <p>Código: {row.codigo_comercio}</p>}
      </div>
      <div className="flex flex-wrap gap-2">
        <ButtonLink
          variant="outline"
          href={route('qpl.terreno.tickets.show', visit ? { ticket: row.id, visita: number } : row.id)}
        >
          {visit ? `Ver visita ${number}` : 'Ver detalle'}
        </ButtonLink>
        {onReasignar && (
          <Button variant="outline" onClick={() => onReasignar(row.id)}>
            Reasignar
          </Button>
        )}
      </div>
    </aside>
  )
}
