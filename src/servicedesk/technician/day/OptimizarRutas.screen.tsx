/*
 * Sets up the shared RoutePlanner for the technician's incidents: which visits there are, which
 * belong to the day, where the route is calculated, where the way back leads and which words are
 * shown.
 */
import type { PlannedIncident } from '@/servicedesk/technician/day/plannedIncident'
import { RoutePlanner } from '@/shell/visits/route/RoutePlanner'

/**
 * Both lists may be missing from the page and then count as empty.
 */
type OptimizarRutasProps = {
  incidentes?: PlannedIncident[]
  /** Those of the day, which are chosen at first. */
  enJornada?: number[]
}

/** The route through the merchants whose incidents the technician has. */
export default function OptimizarRutas({ incidentes = [], enJornada = [] }: OptimizarRutasProps) {
  // namesOf translates the incident's own fields into the name and number that the planner asks
  // for.
  return (
    <RoutePlanner
      visits={incidentes}
      ofDay={enJornada}
      namesOf={({ nombre_fantasia, incidente }) => ({ name: nombre_fantasia, number: incidente })}
      calculateAt={route('qpl.mi-panel.optimizar-rutas.calcular')}
      backHref={route('qpl.mi-panel.mi-jornada.index')}
      words={{
        visits: 'Incidentes',
        noVisits: 'No tienes incidentes abiertos',
        noneChosen: 'Selecciona al menos un incidente para optimizar la ruta',
        noOrigin: 'No se pudo obtener tu ubicación. Por favor, permite el acceso a la ubicación.',
      }}
    />
  )
}
