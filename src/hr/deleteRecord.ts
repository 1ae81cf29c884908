import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

/** From the record's own page, which the server leaves afterwards. Lists take `useDeletion`. */
export async function deleteRecord(address: string, title: string, description: string): Promise<void> {
  if (!(await ask({ title, description, confirmText: 'Eliminar', variant: 'destructive' }))) return
  await write('DELETE', address, {}, { queuedAs: { title: title.replace(/[¿?]/g, '') } })
}
