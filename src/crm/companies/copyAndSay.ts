import { copyText } from '@/lib/device/copyText'
import { appToast } from '@/ui/toast'

export const copyAndSay = (text: string, success: string): Promise<void> =>
  copyText(text).then(
    () => void appToast.success(success),
    () => void appToast.error('No se pudo copiar al portapapeles. Usa el botón de copiar.'),
  )
