import { copyText } from '@/lib/device/copyText'
import { appToast } from '@/ui/toast'

/** Whether the text is on the clipboard. When it isn't, that has been said. */
export const copy = (text: string): Promise<boolean> =>
  copyText(text).then(
    () => true,
    () => {
      appToast.error('No se pudo copiar al portapapeles. Usa el botón de copiar.')
      return false
    },
  )

export async function copyAndSay(text: string, success: string): Promise<void> {
  if (await copy(text)) appToast.success(success)
}
