/*
 * Joins the table, the pager, the bulk actions and the row dialogs around one selection. The
 * selection is tied to the question of the filters, and a row's menu opens a dialog through one of
 * three separate row states. Permissions and known routes decide here which handlers exist, and
 * the table offers what it is handed. Offline, sorting is withheld and the pager is inert, but the
 * table itself stays usable.
 */
import { useDeferredValue } from 'react'
import type { LinkedData } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import type { useIncidentFilters } from '@/servicedesk/incidents/filters/useIncidentFilters'
import { IncidentesLista } from '@/servicedesk/incidents/list/IncidentesLista'
import { IncidentPager } from '@/servicedesk/incidents/list/IncidentPager'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import type { Agente, Tecnico } from '@/servicedesk/incidents/list/people'
import type { Proximidad } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { useShownRow } from '@/servicedesk/incidents/list/useShownRow'
import { deleteIncident } from '@/servicedesk/incidents/selection/bulkWrites'
import { findAllIds } from '@/servicedesk/incidents/selection/findAllIds'
import { SelectionActions } from '@/servicedesk/incidents/selection/SelectionActions'
import { useMatchingSelection } from '@/shell/lists/useMatchingSelection'
import { onDemand } from '@/ui/onDemand'

/**
 * Loaded apart from the list; the `then` picks the named export out of the module.
 */
const RowDialogs = onDemand(() =>
  import('@/servicedesk/incidents/list/RowDialogs').then(file => file.RowDialogs),
)

type IncidentesConSeleccionProps = {
  incidentes: LinkedData<IncidentRow> & { per_page?: number }
  asked: ReturnType<typeof useIncidentFilters>
  proximidad: Proximidad
  agentes: Agente[]
  tecnicos: Tecnico[]
  isOnline: boolean
}

/** The rows, the chosen ones among them, and what can be done with either. */
export function IncidentesConSeleccion({
  incidentes,
  asked,
  proximidad,
  agentes,
  tecnicos,
  isOnline,
}: IncidentesConSeleccionProps) {
  const { filters: list, inForce, question, isSettled } = asked
  const user = useUser()
  const pageIds = incidentes.data.map(({ id }) => id)
  // The search for all ids uses `inForce`, the filters of the rows on screen, and not those just
  // chosen. That is why choosing all waits for `isSettled` below: before that, "all" would mean
  // the matches of the previous question.
  const matching = useMatchingSelection(question, signal => findAllIds(inForce, pageIds, signal))
  const { selection } = matching
  // A tick shows at once; what can be done with the selection follows, and waits for no press until it has.
  const followed = useDeferredValue(matching)
  // One state for each dialog, so opening or closing one leaves the row of the others alone.
  const numbers = useShownRow(incidentes.data)
  const message = useShownRow(incidentes.data)
  const result = useShownRow(incidentes.data)

  const mayEdit = can(user, 'editar incidentes')
  const mayDelete = can(user, 'eliminar incidentes')
  const canUseWhatsAppOficial = Boolean(routeIfKnown('qpl.incidentes.whatsapp-oficial.enviar-masivo'))
  // The row leaves the selection only after a delete that reports success. Otherwise its id would
  // stay ticked, and a later bulk action would include an incident that is gone; after a refused
  // or failed delete the tick remains.
  const handleDelete = async (incidente: IncidentRow) => {
    if (await deleteIncident(incidente)) selection.setAll([incidente.id], false)
  }

  return (
    <>
      <IncidentesLista
        incidentes={incidentes}
        selection={selection}
        sort={isOnline ? list.sort : undefined}
        loading={list.loading}
        isFiltered={list.isFiltered}
        proximidad={proximidad}
        ticketsMultiples={list.value('tickets_multiples') === '1'}
        handleRegistrarTicket={mayEdit ? numbers.open : undefined}
        handleWhatsApp={canUseWhatsAppOficial ? message.open : undefined}
        handleActualizarResultado={mayEdit ? result.open : undefined}
        handleDelete={mayDelete ? handleDelete : undefined}
      />
      <div inert={!isOnline} className="inert:opacity-60">
        <IncidentPager
          incidentes={incidentes}
          perPage={incidentes.per_page ?? incidentes.data.length}
          setPerPage={size => list.choose({ per_page: String(size) })}
        />
      </div>
      <div className="contents" inert={followed !== matching}>
        <SelectionActions
          matching={followed}
          total={incidentes.total}
          mayChooseAll={isOnline && isSettled}
          isOnline={isOnline}
          canUseWhatsAppOficial={canUseWhatsAppOficial}
          agentes={agentes}
          tecnicos={tecnicos}
        />
      </div>
      <RowDialogs numbers={numbers} message={message} result={result} />
    </>
  )
}
