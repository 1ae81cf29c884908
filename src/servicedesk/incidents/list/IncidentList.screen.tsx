import { Head, usePage } from '@inertiajs/react'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import type { LinkedData, SharedPageProps } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can, tenantId } from '@/lib/user'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useIncidentExports } from '@/servicedesk/exports/useIncidentExports'
import { BulkActionsModals, type BulkDialog } from '@/servicedesk/incidents/list/BulkActionsModals'
import { deleteIncident, deleteIncidents, markRendido } from '@/servicedesk/incidents/list/bulkWrites'
import { EnviarWhatsAppMasivoModal } from '@/servicedesk/incidents/list/EnviarWhatsAppMasivoModal'
import { EnviarWhatsAppOficialModal } from '@/servicedesk/incidents/list/EnviarWhatsAppOficialModal'
import { FilterBar } from '@/servicedesk/incidents/list/FilterBar'
import { findAllIds } from '@/servicedesk/incidents/list/findAllIds'
import type { FilterOptions } from '@/servicedesk/incidents/list/IncidentesFiltroPanel'
import { IncidentesLista } from '@/servicedesk/incidents/list/IncidentesLista'
import { IncidentPager } from '@/servicedesk/incidents/list/IncidentPager'
import { IncidentSelection } from '@/servicedesk/incidents/list/IncidentSelection'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import { RegistrarTicketModal } from '@/servicedesk/incidents/list/RegistrarTicketModal'
import { useIncidentFilters } from '@/servicedesk/incidents/list/useIncidentFilters'
import { useIncidentImports } from '@/servicedesk/incidents/list/useIncidentImports'
import { useProximidadIncidentes } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { useShownRow } from '@/servicedesk/incidents/list/useShownRow'
import { CambiarEstadoModal } from '@/servicedesk/incidents/page/CambiarEstadoModal'
import { AppLayout } from '@/shell/AppLayout'
import { useMatchingSelection } from '@/shell/lists/useMatchingSelection'
import { PageHeader } from '@/shell/PageHeader'

type IncidentesIndexProps = FilterOptions & {
  incidentes: LinkedData<IncidentRow> & { per_page?: number }
  filters: Record<string, unknown>
  /** Incidents that aren't closed, whatever the filters say. */
  abiertos: number
}

/** Where agents find incidents, one or many, and decide what becomes of them. */
export default function IncidentesIndex({ incidentes, filters, abiertos, ...options }: IncidentesIndexProps) {
  const user = usePage<SharedPageProps>().props.auth?.user
  const mayEdit = can(user, 'editar incidentes')
  const { isOnline } = useOnlineStatus()
  const { filters: list, inForce, question, isSettled } = useIncidentFilters(filters)
  const proximidad = useProximidadIncidentes(list, incidentes.data)
  const pageIds = incidentes.data.map(({ id }) => id)
  const { selection, chooseAll, choosing } = useMatchingSelection(question, signal =>
    findAllIds(inForce, pageIds, signal),
  )
  const exports = useIncidentExports(selection)
  const imports = useIncidentImports(mayEdit && isOnline)
  const [bulk, setBulk] = useState<BulkDialog | 'whatsapp'>()
  const numbers = useShownRow(incidentes.data)
  const message = useShownRow(incidentes.data)
  const result = useShownRow(incidentes.data)

  const chosen = selection.ids.map(Number)
  const mayDelete = can(user, 'eliminar incidentes')
  const canUseWhatsAppOficial = Boolean(routeIfKnown('qpl.incidentes.whatsapp-oficial.enviar-masivo'))
  const createHref = can(user, 'crear incidentes') && routeIfKnown('qpl.incidentes.create')
  const mayChooseAll = isOnline && isSettled && !choosing && chosen.length < incidentes.total
  const clearIf = async (isDone: Promise<boolean>) => {
    if (await isDone) selection.clear()
  }

  return (
    <AppLayout
      header={
        <PageHeader
          title="Incidentes"
          badge={`${abiertos} abiertos`}
          actions={[
            ...imports.actions,
            ...(createHref ? [{ label: 'Nuevo incidente', icon: <Plus />, href: createHref }] : []),
          ]}
        />
      }
    >
      <Head title="Incidentes" />
      {/* Without a connection nobody answers another question than the last one. */}
      <div inert={!isOnline} className="flex flex-col gap-3 inert:opacity-60">
        <FilterBar list={list} options={options} proximidad={proximidad} />
      </div>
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
        handleDelete={
          mayDelete
            ? async incidente => {
                if (await deleteIncident(incidente)) selection.setAll([incidente.id], false)
              }
            : undefined
        }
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
        onOpen={mayEdit ? setBulk : undefined}
        onWhatsApp={canUseWhatsAppOficial ? () => setBulk('whatsapp') : undefined}
        onMark={mayEdit ? rendido => void clearIf(markRendido(chosen, rendido)) : undefined}
        onDelete={mayDelete ? () => void clearIf(deleteIncidents(chosen)) : undefined}
      />
      {exports.dialogs}
      {imports.dialogs}
      <BulkActionsModals
        dialog={bulk === 'whatsapp' ? undefined : bulk}
        onClose={() => setBulk(undefined)}
        incidenteIds={chosen}
        agentes={options.agentes}
        tecnicos={options.tecnicos}
        empresaId={tenantId(user)}
      />
      <EnviarWhatsAppMasivoModal
        isOpen={bulk === 'whatsapp'}
        onClose={() => setBulk(undefined)}
        incidenteIds={chosen}
      />
      {numbers.shown && (
        <RegistrarTicketModal isOpen={numbers.isOpen} onClose={numbers.close} incidente={numbers.shown} />
      )}
      {message.shown && (
        <EnviarWhatsAppOficialModal
          isOpen={message.isOpen}
          onClose={message.close}
          incidente={message.shown}
        />
      )}
      <CambiarEstadoModal isOpen={result.isOpen} onClose={result.close} incidente={result.shown} />
    </AppLayout>
  )
}
