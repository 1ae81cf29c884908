import type { Errors, Page } from '@inertiajs/core'
import type { IncidentChangeEntry, IncidentRecord, VisitResult } from '@/servicedesk/model/incident'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import { firstComplaint } from '@/shell/forms/write'
import type { ClosingWords } from '@/shell/visits/closing/sendClosing'

export const incidentWords = (result: VisitResult): ClosingWords => ({
  failed: 'Error al cerrar el incidente: ',
  done: result === 'en_espera' ? 'Visita registrada - Incidente en espera' : 'Incidente cerrado exitosamente',
  complaintAbout,
})

type PageProps = { incidente?: IncidentRecord; cambios?: IncidentChangeEntry[] }

/** The page of an incident that its reader can only look at. */
export const isReadonly = (url: string): boolean =>
  new URLSearchParams(url.split('?')[1]).get('readonly') === '1'

/** The page has a place for the form again. */
export function isStillOpen(incident: number, { props, url }: Pick<Page, 'props' | 'url'>): boolean {
  const { incidente, cambios = [] } = props as PageProps
  const isAtHand = incidente?.id === incident && !isReadonly(url)
  return isAtHand && getEtapaVisita(incidente.estado_tecnico, cambios) === 'en_sitio'
}

/**
 * Whether the incident's page lacks the visit that has just ended. Some servers keep a message for one request only, and an
 * incident that a colleague has by now leads on to another page, which then says nothing of the refusal.
 */
export function lacksVisit(
  before: Pick<IncidentRecord, 'id' | 'historial_visitas'>,
  technician: number | undefined,
  { props }: Page,
): boolean {
  const { incidente } = props as PageProps
  if (incidente?.id !== before.id || !incidente.historial_visitas) return false
  // Not every server says whose they are.
  const visits = ({ historial_visitas }: typeof before) =>
    historial_visitas?.visitas?.filter(({ cerrado_por_id }) => (cerrado_por_id ?? technician) === technician)
      .length ?? 0
  return visits(incidente) <= visits(before)
}

function complaintAbout(errors: Errors): string {
  const photos = firstComplaint(errors, 'fotos_retiro')
  if (photos?.includes('4096')) {
    return '❌ Error: Fotos muy grandes. La compresión automática falló. Intenta con fotos más pequeñas.'
  }
  if (photos) return `Error en las fotos: ${photos}`
  const serials = firstComplaint(errors, 'series_retiradas')
  if (serials) return `Error en las series: ${serials}`
  return firstComplaint(errors) ?? 'Error al cerrar el incidente'
}
