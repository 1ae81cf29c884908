/*
 * Takes the pictures a technician picked and returns those that could be compressed, in the order
 * they were picked. One loading toast is updated through the loop and dismissed before the final
 * message. A single bad picture gets its own error toast and is skipped, while the rest go on. The
 * promise resolves to an empty list on failure, so the caller can append the result without a
 * special case.
 */
import { comprimirFotoCierre } from '@/servicedesk/closing/comprimirFotoCierre'
import type { VisitResult } from '@/servicedesk/model/incident'
import { appToast, toast } from '@/ui/toast'

const NOTHING_KEPT: Record<VisitResult, string> = {
  exitoso: 'No se pudieron procesar las fotos. El sistema de compresión está teniendo problemas.',
  sin_exito: 'No se pudieron procesar las fotos.',
  en_espera: 'No se pudieron procesar las fotos.',
}

/** Makes picked pictures small enough to send, one after the other, and tells the technician how it goes. */
export async function agregarFotosCierre(
  files: File[],
  result: VisitResult,
  isPhone: boolean,
): Promise<File[]> {
  if (files.length === 0) return []
  const limit = isPhone ? 3 : 5
  // Too many pictures refuse the whole batch: four on a phone give an empty list, not the first
  // three. The limit applies per call and knows nothing of photos already in the form.
  if (files.length > limit) {
    appToast.error(`Máximo ${limit} fotos ${isPhone ? 'en móvil' : 'por vez'}`)
    return []
  }
  const progress = toast.loading(`📸 Procesando ${files.length} ${files.length > 1 ? 'fotos' : 'foto'}...`)
  try {
    const kept: File[] = []
    for (const [index, file] of files.entries()) {
      // Passing the same id rewrites the toast that is showing instead of stacking a new one for
      // each picture.
      toast.loading(`📸 Comprimiendo foto ${index + 1}/${files.length}...`, { id: progress })
      const photo = await compressed(file, result)
      if (photo) kept.push(photo)
    }
    toast.dismiss(progress)
    if (kept.length === 0) appToast.error(NOTHING_KEPT[result])
    else if (kept.length === 1) appToast.success('✅ Foto procesada y agregada exitosamente')
    else appToast.success(`✅ ${kept.length} fotos procesadas y agregadas exitosamente`)
    return kept
  } catch {
    toast.dismiss(progress)
    appToast.error('Error procesando las fotos. Por favor, intenta de nuevo.')
    return []
  }
}

/** Nothing for a file that is no picture, or that the device can't make smaller. */
async function compressed(file: File, result: VisitResult): Promise<File | undefined> {
  if (!file.type.startsWith('image/')) {
    appToast.error(`El archivo "${file.name}" no es una imagen válida.`)
    return undefined
  }
  try {
    // The `await` keeps a rejection inside this `try`. Without it the failure would reach the
    // caller's `catch` and cost the whole batch.
    return await comprimirFotoCierre(file)
  } catch (failure) {
    appToast.error(complaint(file.name, failure instanceof Error ? failure.message : String(failure), result))
    return undefined
  }
}

function complaint(name: string, cause: string, result: VisitResult): string {
  // Causes are recognised by their wording. "La foto es muy grande", thrown by
  // `encodeClosingPhoto`, matches the second test, so rewording that error changes what is shown
  // here. Results other than `exitoso` show the cause as it is.
  if (result === 'exitoso' && cause.includes('Timeout')) {
    return `La foto "${name}" está tardando mucho en procesarse.`
  }
  if (result === 'exitoso' && cause.includes('muy grande')) {
    return `La foto "${name}" es muy grande para procesar.`
  }
  return `Error procesando "${name}": ${cause}`
}
