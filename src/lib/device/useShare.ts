/*
 * Tries one way of sharing by what the device has: the shell, then the browser, then copying the
 * content as text. A failure in any of them lands in one catch, where a cancellation ends quietly
 * and anything else leads to copying the link alone. Results are told by toast and boolean, so
 * callers needn't catch.
 */
import { copyText } from '@/lib/device/copyText'
import { messageOf, nameOf } from '@/lib/device/failure'
import { phoneShell } from '@/lib/device/shell'
import { toast } from '@/ui/toast'

export type Shared = { title?: string; text?: string; url?: string; dialogTitle?: string; files?: File[] }

/** Hands content to other applications: the phone's share sheet, the browser's, or the clipboard. */
export function useShare() {
  return {
    share,
    shareUrl: (url: string, title?: string) => share({ url, title }),
    shareText: (text: string, title?: string) => share({ text, title }),
    canShare: true,
    canShareFiles,
    isShellAvailable: phoneShell() !== null,
  }
}

/** True once shared or copied, false when the person cancelled or nothing worked. */
async function share({ title, text, url, dialogTitle = 'Compartir', files = [] }: Shared): Promise<boolean> {
  // Empty strings are left out like missing fields, so no receiver gets a blank title or text.
  const content = { ...(title && { title }), ...(text && { text }), ...(url && { url }) }
  try {
    const shell = phoneShell()
    if (shell) {
      await shell.share({ ...content, dialogTitle })
      return true
    }
    if (navigator.share) {
      // Files the browser won't take are left out without a word, and the rest is still shared.
      await navigator.share({ ...content, ...(files.length > 0 && canShareFiles(files) && { files }) })
      return true
    }
    await copyText([title, text, url].filter(Boolean).join('\n'))
    toast.success('Enlace copiado al portapapeles')
    return true
  } catch (failure) {
    // Comes before the fallback, since a person who cancelled shouldn't find their clipboard
    // overwritten.
    if (wasCancelled(failure)) return false
    return copyLinkInstead(url)
  }
}

async function copyLinkInstead(url: string | undefined): Promise<boolean> {
  try {
    // Throwing leads to the same error toast as a failed copy.
    if (!url) throw new Error('No link to copy')
    await copyText(url)
    toast.info('Enlace copiado al portapapeles como alternativa')
    return true
  } catch {
    toast.error('No se pudo compartir el contenido')
    return false
  }
}

function canShareFiles(files: File[]): boolean {
  if (phoneShell()) return false
  // Browsers without `canShare` count as unable to take files.
  return navigator.canShare?.({ files }) ?? false
}

const wasCancelled = (failure: unknown) =>
  nameOf(failure) === 'AbortError' || /cancel/i.test(messageOf(failure, ''))
