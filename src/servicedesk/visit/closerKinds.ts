/*
 * Gathers what differs between closing an incident and closing a task in two constant objects of
 * one type, so that code given either can work without asking which it has. Fixed texts and photo
 * lists sit beside functions that run later: `closing` words the outcome for the chosen result,
 * and `locate` asks for the position. What the server refuses goes through `complaintAbout`, which
 * reduces the errors to one sentence.
 */
import type { Errors } from '@inertiajs/core'
import { isHandheld } from '@/lib/device/handheld'
import { incidentWords } from '@/servicedesk/closing/incidentClosing'
import type { VisitResult } from '@/servicedesk/model/incident'
import { INCIDENT_PHOTOS, type PhotoList, TASK_PHOTOS } from '@/servicedesk/visit/photos/photoWords'
import { type CloserWords, INCIDENT_WORDS, TASK_WORDS } from '@/servicedesk/visit/uploadedClosing'
import { firstComplaint } from '@/shell/forms/write'
import type { ClosingWords } from '@/shell/visits/closing/sendClosing'
import { type Coordinates, positionWithin } from '@/shell/visits/positionWithin'

/** In what the closing of a task differs from that of an incident. */
export type CloserKind = {
  screen: string
  isTask: boolean
  words: CloserWords
  photos: Record<VisitResult, PhotoList>
  closing: (result: VisitResult) => ClosingWords
  locate: () => Promise<Coordinates | undefined>
  submit: string
}

/**
 * Serials come first, then device photos, then whatever else was refused. Photo errors carry the
 * device's index, as in `series_retiradas.0.foto_path`, so the keys are matched by pattern and one
 * sentence stands for them all.
 */
function incidentComplaint(errors: Errors): string {
  const serials = firstComplaint(errors, 'series_retiradas')
  if (serials) return `Error en las series: ${serials}`
  if (Object.keys(errors).some(name => /^series_retiradas\.\d+\.foto_path$/.test(name))) {
    return 'Debes subir una foto para cada equipo'
  }
  return firstComplaint(errors) ?? 'Error al cerrar el incidente'
}

export const INCIDENT: CloserKind = {
  screen: 'servicedesk/visit/CerrarIncidente',
  isTask: false,
  words: INCIDENT_WORDS,
  photos: INCIDENT_PHOTOS,
  closing: result => ({ ...incidentWords(result), complaintAbout: incidentComplaint }),
  locate: () => positionWithin(isHandheld() ? 5000 : 3000),
  submit: 'Cerrar incidente',
}

export const TASK: CloserKind = {
  screen: 'servicedesk/visit/CerrarTarea',
  isTask: true,
  words: TASK_WORDS,
  photos: TASK_PHOTOS,
  // With `en_espera` the task stays open, so the success text speaks of a recorded visit; the
  // other two results share one text.
  closing: result => ({
    failed: 'Error al cerrar la tarea: ',
    done: result === 'en_espera' ? 'Visita registrada - Tarea en espera' : 'Tarea cerrada exitosamente',
    complaintAbout: errors => firstComplaint(errors) ?? 'Error al cerrar la tarea',
  }),
  locate: () => positionWithin(5000),
  submit: 'Cerrar tarea',
}
