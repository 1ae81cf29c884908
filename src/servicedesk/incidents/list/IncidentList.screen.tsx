/*
 * Puts the incident page together from what the server sent: the filters are read first, and the
 * same `asked` object then feeds the filter bar, the proximity hook and the list, so all three
 * speak of one question. Nearness is worked out for the rows of the present page. Being offline
 * disables the filter bar, while the list receives `isOnline` and decides for itself what to hold
 * back.
 */
import { Head } from '@inertiajs/react'
import { Plus } from 'lucide-react'
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { FilterBar } from '@/servicedesk/incidents/filters/FilterBar'
import type { FilterOptions } from '@/servicedesk/incidents/filters/IncidentesFiltroPanel'
import { useIncidentFilters } from '@/servicedesk/incidents/filters/useIncidentFilters'
import { IncidentesConSeleccion } from '@/servicedesk/incidents/list/IncidentesConSeleccion'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import { useIncidentImports } from '@/servicedesk/incidents/list/useIncidentImports'
import { useProximidadIncidentes } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

/**
 * What is left in `options` after the three named props are the choices of the filter panel. The
 * filter hook asks again for those three props only, so a change of filters doesn't fetch the
 * choices anew.
 */
type IncidentesIndexProps = FilterOptions & {
  incidentes: LinkedData<IncidentRow> & { per_page?: number }
  filters: Record<string, unknown>
  /** Incidents that aren't closed, whatever the filters say. */
  abiertos: number
}

/** Where agents find incidents, one or many, and decide what becomes of them. */
export default function IncidentesIndex({ incidentes, filters, abiertos, ...options }: IncidentesIndexProps) {
  const user = useUser()
  const { isOnline } = useOnlineStatus()
  const asked = useIncidentFilters(filters)
  const proximidad = useProximidadIncidentes(asked.filters, incidentes.data)
  // Imports need both a connection and the right to edit; the hook is still called without them,
  // because hooks can't be skipped.
  const imports = useIncidentImports(isOnline && can(user, 'editar incidentes'))
  // False without the right to create, and then the spread below adds no button.
  const createHref = can(user, 'crear incidentes') && routeIfKnown('qpl.incidentes.create')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Incidentes"
          badge={counted(abiertos, 'abierto')}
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
        <FilterBar list={asked.filters} options={options} proximidad={proximidad} />
      </div>
      <IncidentesConSeleccion
        incidentes={incidentes}
        asked={asked}
        proximidad={proximidad}
        agentes={options.agentes}
        tecnicos={options.tecnicos}
        isOnline={isOnline}
      />
      {imports.dialogs}
    </AppLayout>
  )
}
