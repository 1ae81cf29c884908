/*
 * Shows one related incident with a link to its page and its state as a badge. For a user who may
 * edit, the badge of an incident that isn't closed becomes the trigger of a menu. Choosing a state
 * posts it first and tells the store only once the server has recorded it, so the state on screen
 * doesn't run ahead of the server.
 */
import { Link } from '@inertiajs/react'
import { ChevronDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import type { GatewayRelatedIncident } from '@/messaging/model/gateway'
import { estadosIncidente, getEstadoBadgeClass, getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { asksForMeans, asksForReason, closesTicket, isClosed } from '@/servicedesk/model/stateChange'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'
import { toast } from '@/ui/toast'

/** States that need nothing but the word. The others ask for more, on the incident's own page. */
const PLAIN = Object.values(estadosIncidente).filter(
  ({ id }) => id !== 'cerrado' && !closesTicket(id) && !asksForMeans(id) && !asksForReason(id),
)

/**
 * The badge is built once and used either bare or inside the menu's trigger, so both cases look
 * the same. Both conditions must hold for the menu: the right to edit, and an incident that isn't
 * closed.
 */
export function IncidentCard({ incident }: { incident: GatewayRelatedIncident }) {
  const user = useUser()
  const { id, incidente, estado, prioridad, categoria, comercio } = incident
  const badge = <Badge look={getEstadoBadgeClass(estado)}>{getEstadoLabel(estado)}</Badge>
  return (
    <article aria-label={incidente} className="card flex flex-col gap-1.5 px-4 py-3">
      <div className="flex flex-wrap items-center justify-between gap-x-2">
        <Link
          href={`/qpl/mi-panel/incidentes/${id}`}
          className="whitespace-nowrap font-semibold hover:underline"
        >
          🎫 {incidente}
        </Link>
        {can(user, 'editar incidentes') && !isClosed(incident) ? (
          <StateMenu incident={incident}>{badge}</StateMenu>
        ) : (
          badge
        )}
      </div>
      <p className="text-muted-foreground text-xs">
        {[comercio, categoria, prioridad && `Prioridad ${prioridad}`].filter(Boolean).join(' · ')}
      </p>
    </article>
  )
}

type StateMenuProps = { incident: GatewayRelatedIncident; children: ReactNode }

/**
 * Offers just the states in PLAIN. The current state is disabled in the list; if it isn't among
 * them, no entry is disabled on that account.
 */
function StateMenu({ incident: { id, incidente, estado: current }, children }: StateMenuProps) {
  const store = useGatewayStore()
  const [isOpen, setOpen] = useState(false)
  const { busy, run } = useBusy<void>()
  // While this runs, busy disables the trigger and all entries, so a second state can't be chosen
  // from here.
  const cambiarEstadoIncidente = (estado: string) =>
    run(async () => {
      const outcome = await writeJson(
        'POST',
        `/qpl/incidentes/${id}/cambiar-estado`,
        { estado },
        { failed: 'Error al cambiar estado' },
      )
      // After a failure the store keeps the old state and the menu stays open for another choice.
      if (outcome.kind !== 'recorded') return
      toast.success(`Estado cambiado a "${estado}"`)
      // Passes no priority, since this write changes only the state. The realtime listener reports
      // to the same store method.
      store.incidenteCambiado({ id, estado })
      setOpen(false)
    })
  // Entries don't close the menu on click: it stays up during the write, and
  // cambiarEstadoIncidente closes it on success.
  return (
    <Menu
      open={isOpen}
      onOpenChange={setOpen}
      trigger={
        <Button
          variant="ghost"
          className="group -mr-2 px-1!"
          disabled={busy}
          aria-busy={busy}
          title={`Cambiar el estado de ${incidente}`}
        >
          {children}
          <ChevronDown className="transition-transform group-data-popup-open:rotate-180" />
        </Button>
      }
    >
      {PLAIN.map(({ id: estado, label, icon }) => (
        <MenuItem
          key={estado}
          icon={<span aria-hidden>{icon}</span>}
          disabled={busy || estado === current}
          closeOnClick={false}
          onClick={() => void cambiarEstadoIncidente(estado)}
        >
          {label}
        </MenuItem>
      ))}
    </Menu>
  )
}
