/*
 * Stores, for two routes with one handler, the serial that was read beside the one the user
 * confirmed.
 */
import { collection, type Stored } from '../core/records'
import { post } from '../core/routes'
import { max, oneOf, optional, required, validate } from '../core/validation'

type ScanFeedback = Stored & {
  user_id: number
  /**
   * Kept next to the confirmed serial even when both are equal, so correct reads can be counted as
   * well as wrong ones.
   */
  serie_detectada: string
  serie_confirmada: string
  modelo_detectado?: string | null
  confianza?: string | null
  /**
   * Taken from the request, not from the route, so the client has to name the place itself.
   */
  contexto: 'mi_panel' | 'incidente'
}

/** What people made of the reads: the pairs that differ show where reading has to improve. */
const scanFeedback = collection<ScanFeedback>('lecturas_confirmadas')

const keep = ({ user }: { user: { id: number } }) => {
  const feedback = validate({
    serie_detectada: [required, max(255)],
    serie_confirmada: [required, max(255)],
    modelo_detectado: [optional, max(255)],
    confianza: [optional, max(20)],
    contexto: [required, oneOf('mi_panel', 'incidente')],
  })
  // The user comes from the visit and is written last, over anything of that name in the feedback.
  scanFeedback.create({ ...feedback, user_id: user.id })
  return { success: true }
}

export default [
  post('qpl.mi-panel.api.ocr-feedback', { path: '/qpl/mi-panel/api/ocr-feedback' }, keep),
  post('qpl.incidentes.api.ocr-feedback', { path: '/qpl/incidentes/api/ocr-feedback' }, keep),
]
