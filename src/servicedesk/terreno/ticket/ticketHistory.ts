/*
 * Turns change records and activities into entries for the history list. Steps are reversed, while
 * activities keep the order they came in. A step without an id takes its position from before the
 * reversal.
 */
import type { IncidentActivity, IncidentChangeEntry } from '@/servicedesk/model/incident'
import type { HistoryEntry } from '@/ui/History'

/**
 * A type that isn't listed is shown with spaces for underscores: 'cambio_fecha' reads 'cambio
 * fecha'.
 */
const STEPS = new Map<string, string>([
  ['tomar_ticket', 'Ticket tomado'],
  ['en_sitio', 'Llegada al comercio'],
  ['visita_espera', 'Visita en espera'],
  ['cierre', 'Visita cerrada'],
  ['reapertura', 'Incidente reabierto'],
])

/** The technician's steps, the last first. */
export const stepEntries = (changes: IncidentChangeEntry[]): HistoryEntry[] =>
  changes
    .map(({ id, tipo_cambio, created_at, motivo }, index) => ({
      id: id ?? index,
      when: created_at,
      what: STEPS.get(tipo_cambio) ?? tipo_cambio.replaceAll('_', ' '),
      detail: motivo,
    }))
    .reverse()

export const activityEntries = (activities: IncidentActivity[]): HistoryEntry[] =>
  activities.map(({ id, created_at, usuario, descripcion }) => ({
    id,
    when: created_at,
    who: usuario?.nombre,
    what: descripcion,
  }))
