import { usePage } from '@inertiajs/react'
import { useState } from 'react'
import type { LinkedData, SharedPageProps } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can, tenantId } from '@/lib/user'
import { useIncidentExports } from '@/servicedesk/exports/useIncidentExports'
import { BulkActionsModals, type BulkDialog } from '@/servicedesk/incidents/list/BulkActionsModals'
import { deleteIncident, deleteIncidents, markRendido } from '@/servicedesk/incidents/list/bulkWrites'
import { findAllIds } from '@/servicedesk/incidents/list/findAllIds'
import { IncidentesLista } from '@/servicedesk/incidents/list/IncidentesLista'
import { IncidentPager } from '@/servicedesk/incidents/list/IncidentPager'
import { IncidentSelection } from '@/servicedesk/incidents/list/IncidentSelection'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import type { Agente, Tecnico } from '@/servicedesk/incidents/list/people'
import { RowDialogs } from '@/servicedesk/incidents/list/RowDialogs'
import type { useIncidentFilters } from '@/servicedesk/incidents/list/useIncidentFilters'
import type { Proximidad } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { useShownRow } from '@/servicedesk/incidents/list/useShownRow'
import { useMatchingSelection } from '@/shell/lists/useMatchingSelection'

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
  const user = usePage<SharedPageProps>().props.auth?.user
  const pageIds = incidentes.data.map(({ id }) => id)
  const { selection, chooseAll, choosing } = useMatchingSelection(question, signal =>
    findAllIds(inForce, pageIds, signal),
  )
  const exports = useIncidentExports(selection)
  // The ids are those of the moment: a dialog keeps them while it fades away, and a tick doesn't concern it.
  const [bulk, setBulk] = useState<{ dialog?: BulkDialog; ids: number[] }>({ ids: [] })
  const numbers = useShownRow(incidentes.data)
  const message = useShownRow(incidentes.data)
  const result = useShownRow(incidentes.data)

  const chosen = selection.ids.map(Number)
  const mayEdit = can(user, 'editar incidentes')
  const mayDelete = can(user, 'eliminar incidentes')
  const canUseWhatsAppOficial = Boolean(routeIfKnown('qpl.incidentes.whatsapp-oficial.enviar-masivo'))
  const mayChooseAll = isOnline && isSettled && !choosing && chosen.length < incidentes.total
  const open = (dialog: BulkDialog) => setBulk({ dialog, ids: chosen })
  const clearIf = async (isDone: Promise<boolean>) => {
    if (await isDone) selection.clear()
  }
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
      <IncidentSelection
        count={chosen.length}
        total={incidentes.total}
        onChooseAll={mayChooseAll ? () => void chooseAll() : undefined}
        onClear={selection.clear}
        exports={isOnline ? exports : { ...exports, actions: [] }}
        onOpen={mayEdit ? open : undefined}
        onWhatsApp={canUseWhatsAppOficial ? () => open('whatsapp') : undefined}
        onMark={mayEdit ? rendido => void clearIf(markRendido(chosen, rendido)) : undefined}
        onDelete={mayDelete ? () => void clearIf(deleteIncidents(chosen)) : undefined}
      />
      {exports.dialogs}
      <BulkActionsModals
        dialog={bulk.dialog}
        onClose={() => setBulk(({ ids }) => ({ ids }))}
        incidenteIds={bulk.ids}
        agentes={agentes}
        tecnicos={tecnicos}
        empresaId={tenantId(user)}
      />
      <RowDialogs numbers={numbers} message={message} result={result} />
    </>
  )
}
