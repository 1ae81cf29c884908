import { write } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

/**
 * Has the server turn a record on or off, whichever it isn't. Only with a connection: the row would go on saying what
 * it said, and a second press in the queue take the first one back.
 */
export async function switchOver(url: string): Promise<void> {
  if (navigator.onLine) await write('PATCH', url, {}, { preserveScroll: true })
  else appToast.error('Sin conexión', 'Esta operación solo se puede hacer con conexión.')
}
