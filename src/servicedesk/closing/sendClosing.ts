/*
 * Sends the closing of a visit, or keeps it on the device, and reduces what happened to the three
 * outcomes the form can act on. `sendClosing` gets a position, builds the body and passes it on as
 * a step; `report` then turns the step's outcome into a toast and a result. Even an answer that
 * counts as recorded is checked against the page that came with it. Failures are reported as an
 * outcome rather than thrown.
 */
import type { Errors } from '@inertiajs/core'
import type { ClosingForm } from '@/servicedesk/closing/closingForm'
import { visitCloseForm } from '@/servicedesk/closing/visitCloseForm'
import {
  type IncidentChangeEntry,
  type IncidentRecord,
  merchantName,
  type VisitResult,
} from '@/servicedesk/model/incident'
import { visitedIncident } from '@/servicedesk/model/visitedRecord'
import { getEtapaVisita } from '@/servicedesk/model/visitStage'
import { firstComplaint } from '@/shell/forms/write'
import { positionWithin } from '@/shell/visits/positionWithin'
import { keepStep, type StepOutcome, sendStep } from '@/shell/visits/sendStep'
import { appToast } from '@/ui/toast'

/**
 * A result has to be chosen before sending, since the titles and the body depend on it. The type
 * makes the caller settle that.
 */
type ChosenForm = ClosingForm & { resultado: NonNullable<ClosingForm['resultado']> }
type Options = {
  isMobile: boolean
  /**
   * Has to stay the same over all tries to send one closing, as `stepKey` in `useClosingForm`
   * does. A new key would make a repeated try look like a different closing.
   */
  key: string
  /** Doesn't try the server first: whoever closes has seen that it doesn't answer. */
  staysHere?: boolean
}

/** What is left to do for the form: nothing, to correct these fields, or to try again. */
export type ClosingOutcome = { kind: 'done' } | { kind: 'refused'; errors: Errors } | { kind: 'unanswered' }

const FAILED = 'Error al cerrar el incidente: '
const LATER = 'Se enviará cuando vuelva la conexión.'
const TITLES: Record<VisitResult, string> = {
  exitoso: 'cierre exitoso',
  sin_exito: 'cierre sin éxito',
  en_espera: 'visita en espera',
}

/** Sends the closing and says what became of it. */
export async function sendClosing(
  incidente: IncidentRecord,
  form: ChosenForm,
  { isMobile, key, staysHere = false }: Options,
): Promise<ClosingOutcome> {
  // Covers the position, the body and the sending alike. A failure in any of them becomes
  // `unanswered`, which leaves the form to be tried again.
  try {
    const position = await positionWithin(isMobile ? 5000 : 3000)
    const record = visitedIncident(incidente.id, merchantName(incidente))
    const data = visitCloseForm(form, position, Date.now())
    const step = { step: 'close', title: TITLES[form.resultado], data, key } as const
    const outcome = staysHere
      ? await keepStep(record, step)
      : await sendStep(record, { ...step, keepsScreen: true })
    return report(incidente.id, form.resultado, outcome)
  } catch (failure) {
    appToast.error(FAILED + (failure instanceof Error ? failure.message : String(failure)))
    return { kind: 'unanswered' }
  }
}

function report(incident: number, result: VisitResult, outcome: StepOutcome): ClosingOutcome {
  const title =
    result === 'en_espera' ? 'Visita registrada - Incidente en espera' : 'Incidente cerrado exitosamente'
  switch (outcome.kind) {
    case 'recorded':
      // If the returned page still has this incident at the stage `en_sitio`, the success is
      // turned into a refusal. Its errors are empty because no particular field is to blame.
      if (isStillOpen(incident, outcome.page?.props as PageProps | undefined)) {
        appToast.error(`${FAILED}el servidor no registró la visita.`)
        return { kind: 'refused', errors: {} }
      }
      appToast.success(title)
      return { kind: 'done' }
    case 'queued':
      // Waiting in the queue counts as done for the form, and the second text tells the technician
      // that sending is still to come.
      appToast.success(title, LATER)
      return { kind: 'done' }
    case 'signedOut':
      // After a sign-out, the closing is finished with only if it was kept. Otherwise the form
      // must hold on to its input.
      return outcome.isKept ? { kind: 'done' } : { kind: 'unanswered' }
    case 'refused':
      // `isTold` suppresses the toast, but the errors are returned either way so the fields can be
      // marked.
      if (!outcome.isTold) appToast.error(complaintAbout(outcome.errors))
      return { kind: 'refused', errors: outcome.errors }
    case 'unanswered':
      if (!outcome.isTold) appToast.error(FAILED + outcome.cause)
      return { kind: 'unanswered' }
  }
}

type PageProps = { incidente?: IncidentRecord; cambios?: IncidentChangeEntry[] }

/** The server answered with this visit as it was before. */
function isStillOpen(incident: number, props: PageProps | undefined): boolean {
  // Another page, or none at all, proves nothing about this visit, so the recorded outcome stands.
  if (props?.incidente?.id !== incident) return false
  return getEtapaVisita(props.incidente.estado_tecnico, props.cambios ?? []) === 'en_sitio'
}

function complaintAbout(errors: Errors): string {
  // The order sets the priority: a photo complaint hides one about serials, and any other
  // complaint is used only when both are absent.
  const photos = firstComplaint(errors, 'fotos_retiro')
  if (photos?.includes('4096')) {
    return '❌ Error: Fotos muy grandes. La compresión automática falló. Intenta con fotos más pequeñas.'
  }
  if (photos) return `Error en las fotos: ${photos}`
  const serials = firstComplaint(errors, 'series_retiradas')
  if (serials) return `Error en las series: ${serials}`
  return firstComplaint(errors) ?? 'Error al cerrar el incidente'
}
