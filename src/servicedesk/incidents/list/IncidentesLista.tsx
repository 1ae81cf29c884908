/*
 * Turns one page of incidents into a table with a menu for each row. Columns come from
 * `incidentColumns`, which gets distances only while there is a point to measure from. The menu is
 * built from the handlers that were passed, so permission checks belong to the caller; the one
 * condition judged here by the row itself is whether its state counts as closed. An empty page
 * gets its own texts, with `isFiltered` telling whether filters may be the cause.
 */
import { Link } from '@inertiajs/react'
import { ClipboardCheck, Eye, MessageCircle, Ticket, Trash2 } from 'lucide-react'
import type { LinkedData } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import type { Selection } from '@/lib/useSelection'
import { incidentColumns } from '@/servicedesk/incidents/list/incidentColumns'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import type { Proximidad } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { EmptyList } from '@/shell/lists/EmptyList'
import { DataTable, type Sort } from '@/ui/DataTable'
import { MenuItem, MenuSeparator } from '@/ui/Menu'

type RowAction = (incidente: IncidentRow) => void

/**
 * The handlers get the whole row, not its id, because the dialogs they open show data of it.
 */
type IncidentesListaProps = {
  incidentes: LinkedData<IncidentRow>
  selection: Selection
  /** Nothing while the server can't be asked for another order. */
  sort?: Sort
  loading: boolean
  isFiltered: boolean
  /**
   * Three parts of it are used: the point, the driving distances by incident id, and whether these
   * are still being computed.
   */
  proximidad: Proximidad
  ticketsMultiples?: boolean
  /** An action that is missing isn't offered. */
  handleRegistrarTicket?: RowAction
  handleWhatsApp?: RowAction
  handleActualizarResultado?: RowAction
  handleDelete?: RowAction
}

/** One page of incidents, each with what can be done to it. */
export function IncidentesLista({
  incidentes,
  selection,
  sort,
  loading,
  isFiltered,
  proximidad: { point, distanciasDriving, calculandoDistancias },
  ticketsMultiples = false,
  handleRegistrarTicket,
  handleWhatsApp,
  handleActualizarResultado,
  handleDelete,
}: IncidentesListaProps) {
  // Without a known route there is no address, and then the row's menu has no "Ver incidente"
  // either. The menu checks the address and calls this again for the link, hence the `!`:
  // TypeScript doesn't carry a check over from one call to the next.
  const addressOf = (id: number) => routeIfKnown('qpl.incidentes.show', [id])
  // Without a point `distances` is falsy, and the distance column is left out altogether rather
  // than filled with dashes.
  const columns = incidentColumns({
    ticketsMultiples,
    distances: point && { driving: distanciasDriving, isComputing: calculandoDistancias },
  })
  return (
    <DataTable
      label="Incidentes"
      rows={incidentes.data}
      rowKey={incidente => incidente.id}
      columns={columns}
      sort={sort}
      selection={selection}
      loading={loading}
      hrefOf={({ id }) => addressOf(id)}
      actions={incidente => (
        <>
          {addressOf(incidente.id) && (
            <MenuItem icon={<Eye />} render={<Link href={addressOf(incidente.id)!} />}>
              Ver incidente
            </MenuItem>
          )}
          {handleWhatsApp && (
            <MenuItem icon={<MessageCircle />} onClick={() => handleWhatsApp(incidente)}>
              Enviar WhatsApp
            </MenuItem>
          )}
          {handleRegistrarTicket && (
            <MenuItem icon={<Ticket />} onClick={() => handleRegistrarTicket(incidente)}>
              Números QPL
            </MenuItem>
          )}
          {handleActualizarResultado && countsAsClosed(incidente.estado) && (
            <MenuItem icon={<ClipboardCheck />} onClick={() => handleActualizarResultado(incidente)}>
              Actualizar resultado
            </MenuItem>
          )}
          {handleDelete && (
            <>
              <MenuSeparator />
              <MenuItem icon={<Trash2 />} destructive onClick={() => handleDelete(incidente)}>
                Eliminar
              </MenuItem>
            </>
          )}
        </>
      )}
      empty={
        <EmptyList
          isFiltered={isFiltered}
          notFound="Ningún incidente con estos filtros"
          none="No hay incidentes"
          purpose="Un incidente es el trabajo que pide un comercio, desde el aviso hasta la visita cerrada."
        />
      }
    />
  )
}
