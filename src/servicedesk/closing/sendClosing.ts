import type { Errors } from '@inertiajs/core'
import type { ClosingForm } from '@/servicedesk/closing/closingForm'
import { visitCloseForm } from '@/servicedesk/closing/visitCloseForm'
import { type IncidentChangeEntry, type IncidentRecord, merchantName } from '@/servicedesk/model/incident'
import { visitedIncident } from '@/servicedesk/model/visitedRecord'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import { firstComplaint } from '@/shell/forms/write'
import { positionWithin } from '@/shell/visits/positionWithin'
import { type StepOutcome, sendStep } from '@/shell/visits/sendStep'
import { appToast } from '@/ui/toast'

type ChosenForm = ClosingForm & { resultado: NonNullable<ClosingForm['resultado']> }
type Options = { isMobile: boolean; key: string }

const FAILED = 'Error al cerrar el incidente: '
const LATER = 'Se enviará cuando vuelva la conexión.'

/** Sends the closing and says what became of it. True when the form has done its work. */
export async function sendClosing(
  incidente: IncidentRecord,
  form: ChosenForm,
  { isMobile, key }: Options,
): Promise<boolean> {
  try {
    const position = await positionWithin(isMobile ? 5000 : 3000)
    const outcome = await sendStep(visitedIncident(incidente.id, merchantName(incidente)), {
      step: 'close',
      data: visitCloseForm(form, position, Date.now()),
      key,
      keepsScreen: true,
    })
    return report(incidente.id, form.resultado, outcome)
  } catch (failure) {
    appToast.error(FAILED + (failure instanceof Error ? failure.message : String(failure)))
    return false
  }
}

function report(incident: number, result: ChosenForm['resultado'], outcome: StepOutcome): boolean {
  const title =
    result === 'en_espera' ? 'Visita registrada - Incidente en espera' : 'Incidente cerrado exitosamente'
  switch (outcome.kind) {
    case 'recorded':
      if (isStillOpen(incident, outcome.page?.props as PageProps | undefined)) {
        appToast.error(`${FAILED}el servidor no registró la visita.`)
        return false
      }
      appToast.success(title)
      return true
    case 'queued':
      appToast.success(title, LATER)
      return true
    case 'signedOut':
      return true
    case 'refused':
      if (!outcome.isTold) appToast.error(complaintAbout(outcome.errors))
      return false
    case 'unanswered':
      if (!outcome.isTold) appToast.error(FAILED + outcome.cause)
      return false
  }
}

type PageProps = { incidente?: IncidentRecord; cambios?: IncidentChangeEntry[] }

/** The server answered with this visit as it was before. */
function isStillOpen(incident: number, props: PageProps | undefined): boolean {
  if (props?.incidente?.id !== incident) return false
  return getEtapaVisita(props.incidente.estado_tecnico, props.cambios ?? []) === 'en_sitio'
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
