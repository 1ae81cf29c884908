/*
 * Copies an address and tells either outcome in a toast; a refused copy doesn't reject.
 */
import { copyText } from '@/lib/device/copyText'
import { appToast } from '@/ui/toast'

export const copyLink = (address: string): Promise<void> =>
  copyText(address).then(
    () => void appToast.success('Enlace copiado'),
    () => void appToast.error('No se pudo copiar al portapapeles. Usa el botón de copiar.'),
  )
