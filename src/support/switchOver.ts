import { write } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

/** Turns a record on or off. Only with a connection: the row would go on saying what it said. */
export async function switchOver(url: string, activo: boolean): Promise<void> {
  if (navigator.onLine) await write('PATCH', url, { activo }, { preserveScroll: true })
  else appToast.error('Sin conexión', 'Esta operación solo se puede hacer con conexión.')
}
