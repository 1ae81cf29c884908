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

export function isStillOpen(incident: number, { props }: Page): boolean {
  const { incidente, cambios = [] } = props as PageProps
  return incidente?.id === incident && getEtapaVisita(incidente.estado_tecnico, cambios) === 'en_sitio'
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
