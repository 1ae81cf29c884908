/*
 * Answers two routes with the same function: it checks the picture's data URL, reads its codes and
 * returns them with a degree of confidence.
 */
import type { Visit } from '../core/context'
import { json } from '../core/replies'
import { post } from '../core/routes'
import { matches, required, validate } from '../core/validation'
import { codesInPicture } from './codesInPicture'

/** Reads the serial in a photo. A picture without a code is an answer, not a failure. */
async function scan(_visit: Visit) {
  const { image } = validate(
    { image: [required, matches(/^data:image\/(jpeg|png);base64,/)] },
    {
      labels: { image: 'imagen' },
    },
  )
  // A failed read becomes null, which stays distinct from an empty list: null answers 422, an
  // empty list a plain success: false.
  const series = await codesInPicture(String(image)).catch(() => null)
  if (!series) return json({ success: false, message: 'La imagen no se pudo leer.' }, 422)
  if (!series.length) return { success: false }
  // codesInPicture puts the longest text first, so that one is proposed. With two different texts
  // the choice is less certain and confianza drops to 'MEDIA'.
  return {
    success: true,
    barcode: series[0],
    series,
    modelo: null,
    confianza: series.length > 1 ? 'MEDIA' : 'ALTA',
  }
}

export default [
  post('qpl.mi-panel.api.scan-barcode', { path: '/qpl/mi-panel/api/scan-barcode' }, scan),
  post('qpl.incidentes.api.scan-barcode', { path: '/qpl/incidentes/api/scan-barcode' }, scan),
]
