/*
 * Turns storage events into lasting error toasts: one for damaged data, one for a failed save,
 * which goes away once an event reports that nothing is left to save.
 */
import { isFull } from '@/offline/isFull'
import { toast } from '@/ui/toast'
import type { ImageEvent } from './web/imageDatabase'

const FULL = 'offline-storage-full'

/** Tells people what becomes of their entries when the device can't keep them. */
export async function noticeStorage(event: ImageEvent, hasUnsentRows: () => Promise<boolean>): Promise<void> {
  if (event.type === 'damaged') {
    toast.error('Los datos guardados en este dispositivo estaban dañados', {
      description: 'Se descargarán de nuevo desde el servidor.',
      duration: Number.POSITIVE_INFINITY,
    })
  }
  if (event.type === 'dirty' && !event.dirty) toast.dismiss(FULL)
  // Unsent rows are looked up only after a failed save, and without any the failure stays silent.
  if (event.type === 'saveFailed' && (await hasUnsentRows())) {
    toast.error('No se pueden guardar tus cambios en este dispositivo', {
      id: FULL,
      description: isFull(event.message)
        ? 'Libera espacio y no cierres la aplicación hasta que se hayan enviado.'
        : 'Las ventanas privadas no guardan todo: no cierres la aplicación hasta que se hayan enviado.',
      duration: Number.POSITIVE_INFINITY,
    })
  }
}
